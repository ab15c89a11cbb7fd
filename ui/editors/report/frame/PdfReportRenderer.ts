import type { GuideReader } from '../guide/guideReader.ts'
import type { Drawing } from '../page/drawing.ts'
import type { TextMeasurer } from '../page/fonts.ts'
import {
  CONTENT_TOP,
  CONTINUED_TOP,
  LANDSCAPE,
  MARGIN,
  type PageFormat,
  PORTRAIT,
} from '../page/pageFormat.ts'
import type { PdfReportKind } from '../request.ts'
import type { Brand } from './branding.ts'

/** What all passes of one report share. */
export interface ReportSetting {
  readonly kind: PdfReportKind
  readonly brand: Brand
  readonly measure: TextMeasurer
  readonly readGuide: GuideReader
}

export interface Page {
  readonly drawings: Drawing[]
  /** The cursor when the page was opened, and when it was left. */
  top: number
  end: number
}

/** Where something begins. It follows its drawings when they go over to the next page. */
export interface Place {
  page: Page
  y: number
}

/** The pages of one pass and the cursor on the last. Every block is a function that takes it first. */
export class PdfReportRenderer {
  readonly kind: PdfReportKind
  readonly brand: Brand
  readonly measure: TextMeasurer
  readonly readGuide: GuideReader
  readonly format: PageFormat
  /** Of the content. */
  readonly width: number
  readonly bottom: number
  /** Begins with the cover. */
  readonly pages: Page[]
  /** The top of the next box, or the baseline of the next line. */
  y = CONTENT_TOP

  private page: Page = { drawings: [], top: CONTENT_TOP, end: CONTENT_TOP }
  private continuationHeader: (() => void) | null = null
  /** The headings at the end of the page that still wait for their content. */
  private waiting: Headings | null = null
  private isInHeading = false

  constructor(setting: ReportSetting) {
    this.kind = setting.kind
    this.brand = setting.brand
    this.measure = setting.measure
    this.readGuide = setting.readGuide
    this.format = setting.kind === 'INTERFACE' ? LANDSCAPE : PORTRAIT
    this.width = this.format.width - 2 * MARGIN
    this.bottom = this.format.height - 96
    this.pages = [this.page]
  }

  draw(drawing: Drawing): void {
    this.page.drawings.push(drawing)
    if (!this.isInHeading) this.waiting = null
  }

  addPage(): void {
    this.page.end = this.y
    this.page = { drawings: this.background(), top: CONTENT_TOP, end: CONTENT_TOP }
    this.pages.push(this.page)
    this.waiting = null
    this.y = CONTENT_TOP
    this.continuationHeader?.()
    this.page.top = this.y
  }

  /** Goes on with the pages that the other one has behind its cover. */
  append(other: PdfReportRenderer): void {
    this.page.end = this.y
    for (const page of other.pages.slice(1)) this.pages.push(page)
    this.page = other.page
    this.y = other.y
  }

  get isAtPageTop(): boolean {
    return this.y <= this.page.top
  }

  fits(height: number): boolean {
    return this.y + height <= this.bottom
  }

  /** Whether a new page would hold it, below the headings that would go along. */
  fitsNewPage(height: number): boolean {
    const top = this.continuationHeader ? CONTINUED_TOP : CONTENT_TOP
    const headings = this.waiting ? this.y - this.waiting.y : 0
    return top + headings + height <= this.bottom
  }

  /** Opens a page if this one is too full. Nothing is gained by leaving an empty one. */
  ensureSpace(height: number): void {
    if (this.fits(height)) return
    if (this.waiting && this.waiting.y > this.page.top) this.carryOver(this.waiting)
    if (!this.fits(height) && !this.isAtPageTop) this.addPage()
  }

  /** What is drawn here never ends a page: it goes along with whatever asks for space next. */
  keepWithNext(drawHeading: () => void): Readonly<Place> {
    const place = { page: this.page, y: this.y }
    const { isInHeading } = this
    this.waiting ??= { firstDrawing: this.page.drawings.length, y: this.y, places: [] }
    this.waiting.places.push(place)
    this.isInHeading = true
    drawHeading()
    this.isInHeading = isInHeading
    return place
  }

  /** Every page that `drawContent` opens begins with the header. */
  withContinuationHeader(drawHeader: () => void, drawContent: () => void): void {
    this.continuationHeader = drawHeader
    try {
      drawContent()
    } finally {
      this.continuationHeader = null
    }
  }

  /** Adds to a page that is laid out already. */
  onPage(page: Page, drawMore: () => void): void {
    const current = this.page
    this.page = page
    drawMore()
    this.page = current
  }

  private carryOver({ firstDrawing, y, places }: Headings): void {
    const drawings = this.page.drawings.splice(firstDrawing)
    const height = this.y - y
    this.y = y
    this.addPage()
    const shift = this.y - y
    this.waiting = { firstDrawing: this.page.drawings.length, y: this.y, places }
    for (const drawing of drawings) this.page.drawings.push({ ...drawing, y: drawing.y + shift })
    for (const place of places) Object.assign(place, { page: this.page, y: place.y + shift })
    this.y += height
  }

  private background(): Drawing[] {
    const { width, format } = this
    return [
      { kind: 'gradient', x: MARGIN, y: 0, width, height: 8, left: 'accent', right: 'vane' },
      { kind: 'box', x: 0, y: 8, width: format.width, height: 58, fill: 'rgba(37,99,235,0.018)' },
    ]
  }
}

interface Headings {
  readonly firstDrawing: number
  readonly y: number
  readonly places: Place[]
}
