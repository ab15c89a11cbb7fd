import type { GuideArticleId } from '../../../contract/routes/paths.ts'
import type { Question } from '../../frame/Questions.tsx'
import type { GuideScreenKey } from './screens.ts'

/** Every word of one guide. */
export interface Guide {
  readonly title: string
  readonly description: string
  readonly category: string
  readonly readingMinutes: number
  /** The day on which it was last checked against the application: "2026-10-07". */
  readonly updatedAt: string
  readonly takeaways: readonly [string, string, string]
  readonly sections: readonly GuideSection[]
  readonly faqs: readonly Question[]
}

export interface GuideArticle extends Guide {
  readonly id: GuideArticleId
  readonly path: string
}

export interface GuideSection {
  /** Its anchor. */
  readonly id: string
  /** Begins with its number: "01. ". */
  readonly title: string
  readonly paragraphs: readonly string[]
  readonly bullets?: readonly string[]
  readonly note?: string
  /** For the reader to copy. */
  readonly prompt?: string
  readonly screen?: GuideScreenKey
}
