import type { LucideIcon } from 'lucide-react'
import type { TopicPageId } from '../../../contract/routes/paths.ts'
import type { ScreenshotName } from '../../screenshots/index.ts'

/** Every word of one topic page. */
export interface Topic {
  readonly title: string
  readonly seoTitle: string
  readonly metaDescription: string
  readonly badge: string
  readonly heroTitle: string
  readonly lead: string
  readonly heroImage: ScreenshotName
  /** Names the picture of the hero and that of the workflow, so it must fit both. */
  readonly imageTitle: string
  /** In words, never figures. */
  readonly facts: Three<{ readonly label: string; readonly value: string }>
  readonly value: SectionHead & { readonly eyebrow: string; readonly outcomes: Three<Point> }
  readonly workflow: SectionHead & {
    readonly eyebrow: string
    readonly steps: Four<Point>
    readonly image: ScreenshotName
    readonly imageBadge: string
  }
  readonly comparison: SectionHead & {
    readonly rows: Four<{ readonly before: string; readonly after: string }>
  }
  readonly screens: SectionHead & { readonly items: readonly Screen[] }
  readonly call: SectionHead
}

export interface LandingPage extends Topic {
  readonly id: TopicPageId
  readonly path: string
}

export interface SectionHead {
  readonly title: string
  readonly lead: string
}

interface Point {
  readonly icon: LucideIcon
  readonly title: string
  readonly description: string
}

interface Screen {
  readonly image: ScreenshotName
  readonly title: string
  readonly description: string
}

type Three<Item> = readonly [Item, Item, Item]
type Four<Item> = readonly [Item, Item, Item, Item]
