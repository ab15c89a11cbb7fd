import { recordHomepageVisit } from '../../ui/core/api/site.ts'

let homepageVisitRecorded = false

/** Once per page load, however often the home page is shown, and never again after a failure. */
export function recordVisitOnce(): void {
  if (homepageVisitRecorded) return
  homepageVisitRecorded = true
  const query = new URLSearchParams(location.search)
  const campaign = (part: string) => query.get(`utm_${part}`) ?? ''
  recordHomepageVisit({
    path: location.pathname || '/',
    queryString: location.search,
    referrer: document.referrer,
    pageTitle: document.title || 'Quorvane',
    utmSource: campaign('source'),
    utmMedium: campaign('medium'),
    utmCampaign: campaign('campaign'),
    utmContent: campaign('content'),
    utmTerm: campaign('term'),
    browserLanguage: navigator.language ?? '',
    timezone: Intl.DateTimeFormat().resolvedOptions().timeZone ?? '',
    screenWidth: screen.width || null,
    screenHeight: screen.height || null,
    viewportWidth: innerWidth || null,
    viewportHeight: innerHeight || null,
  }).catch(() => {})
}
