import { getAppBaseUrl } from '../../ui/core/settings/baseUrls.ts'

/** What browsers, crawlers and link previews read about a page. */
export interface PageHead {
  readonly title: string
  readonly description?: string
  readonly robots?: string
  readonly siteName?: string
  /** Null for no image; left out, the product's own. */
  readonly imagePath?: string | null
}

export const PRIVATE_ROBOTS = 'noindex, nofollow, noarchive'

const DEFAULT_ROBOTS =
  'index, follow, max-image-preview:large, max-snippet:-1, max-video-preview:-1'
const DEFAULT_SHARE_IMAGE_PATH = '/app-icon.png'
const DEFAULT_SITE_NAME = '쿼베인'

export function setPageHead({
  title,
  description,
  robots = DEFAULT_ROBOTS,
  siteName = DEFAULT_SITE_NAME,
  imagePath = DEFAULT_SHARE_IMAGE_PATH,
}: PageHead): void {
  const image = imagePath === null ? undefined : getAppBaseUrl() + imagePath
  document.title = title
  setMeta('name', 'description', description)
  setMeta('name', 'robots', robots)
  setMeta('name', 'googlebot', robots)
  setMeta('property', 'og:title', title)
  setMeta('property', 'og:description', description)
  setMeta('property', 'og:image', image)
  setMeta('property', 'og:site_name', siteName)
  setMeta('name', 'twitter:title', title)
  setMeta('name', 'twitter:description', description)
  setMeta('name', 'twitter:image', image)
}

/** Without a value the element goes. */
function setMeta(attribute: 'name' | 'property', name: string, value: string | undefined): void {
  const found = document.head.querySelector(`meta[${attribute}="${name}"]`)
  if (!value) {
    found?.remove()
    return
  }
  const meta = found ?? document.head.appendChild(document.createElement('meta'))
  meta.setAttribute(attribute, name)
  meta.setAttribute('content', value)
}
