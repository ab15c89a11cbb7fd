import { announceScreen } from '../core/screens/announceScreen.ts'

export const reviewCenterScreen = announceScreen({
  load: async () => (await import('./ReviewCenterPage.tsx')).ReviewCenterPage,
  identityKey: 'owner',
  whileHidden: 'unmounted',
  inputs: (frame) => ({
    onReviewDraftCountChange: frame.badges.reportWaitingReviews,
  }),
})
