import { announceScreen } from '../core/screens/announceScreen.ts'

export const reviewCenterScreen = announceScreen({
  load: async () => (await import('./ReviewCenterPage.tsx')).ReviewCenterPage,
  identityKey: 'owner',
  whileHidden: 'unmounted',
  inputs: (frame) => ({
    ...frame.recentWorkOf('review-center'),
    onReviewDraftCountChange: frame.badges.reportWaitingReviews,
  }),
})
