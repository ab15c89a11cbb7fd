import { isBlock } from '../../model/guide/elements.ts'
import { styleValue } from '../../model/guide/guideAttributes.ts'
import { MergedCells, type TablePlace } from '../../model/guide/mergedCells.ts'
import { ownerOf } from '../../model/guide/parseGuideHtml.ts'

/** By which styles a text is hidden, or part of a reviewer's comment. */
const HIDING: Readonly<Record<string, string>> = {
  display: 'none',
  'mso-element': 'comment-list',
  'mso-special-character': 'comment',
}
const MAY_HIDE = Object.keys(HIDING).map((property) => `[style*="${property}"]`)

/** Comments, their marks, and the empty row by which Word keeps its columns in line. */
const HELPERS = 'comment, [href^="#_msocom"], tr[height="0"]:not([style], :has(> :not(:empty)))'

/** What the source hides from its readers is not for those of the guide. */
export function dropHiddenParts(pasted: Element): void {
  pasted.querySelectorAll('table').forEach(dropHiddenCells)
  for (const found of pasted.querySelectorAll(MAY_HIDE.join())) {
    const element = ownerOf(found)
    // Merged cells count a hidden row.
    if (element.localName !== 'tr' && isHidden(element)) removeHidden(element)
  }
  for (const helper of pasted.querySelectorAll(HELPERS)) helper.remove()
}

function isHidden(element: Element): boolean {
  // Excel so marks the end of a text that is wider than its cell.
  if (!isBlock(element) && element.closest(TEXT_BLOCK_OR_CELL)?.localName === 'td') return false
  return Object.entries(HIDING).some(([property, value]) => styleValue(element, property) === value)
}

/**
 * LibreOffice closes a hidden part too late if it ends within Korean text, which has a span of its own:
 * in `<span style="display: none">Key <span lang="ko">감춘</span> 보이는</span>`, the last word is shown.
 */
function removeHidden(element: Element): void {
  const isFromWriter = element.matches('span[style="display: none"]')
  const koreanParts = isFromWriter ? Array.from(element.querySelectorAll('span[lang]')) : []
  const range = element.ownerDocument.createRange()
  const last = koreanParts.find((part, index) => {
    range.selectNodeContents(element)
    range.setStartAfter(part)
    const next = koreanParts[index + 1]
    if (next) range.setEndBefore(next)
    return !ENDS_KOREAN.test(range.toString())
  })
  if (last) {
    range.selectNodeContents(element)
    range.setEndAfter(last)
    range.deleteContents()
  } else element.remove()
}

/** Western letters and signs: behind them, the Korean part was closed in time. */
const ENDS_KOREAN = /[!-~\xa1-\u04ff]/

const TEXT_BLOCK_OR_CELL = 'p, h1, h2, h3, h4, h5, h6, li, td'

/** A forged span must not keep the page busy. */
const MOST_COLUMNS = 1000
const MOST_COVERED_PLACES = 1_000_000

/** Empties hidden rows and columns. A merged cell stays as long as some of it is shown. */
function dropHiddenCells(table: HTMLTableElement): void {
  // Excel says it of the column, not of its cells.
  const columns = table.querySelectorAll<HTMLTableColElement>(':scope > colgroup > col')
  const hiddenColumns = Array.from(columns)
    .slice(0, MOST_COLUMNS)
    .flatMap((column) => Array<boolean>(column.span).fill(styleValue(column, 'display') === 'none'))
  const rows = Array.from(table.rows)
  if (!hiddenColumns.includes(true) && !rows.some(isHidden)) return
  const mergedCells = new MergedCells(MOST_COLUMNS, MOST_COVERED_PLACES)
  /** For each column, the merged cell of a hidden row that goes on below it. */
  const goingOn: TablePlace[] = []
  for (const row of rows) {
    const isRowHidden = isHidden(row)
    const shown: HTMLTableCellElement[] = []
    mergedCells.placesOfRow(row.cells).forEach((place, column) => {
      const cell = place ?? goingOn[column]
      goingOn[column] = null
      if (!cell) return
      if (isRowHidden) {
        if (cell.rowSpan <= 1) return
        cell.rowSpan -= 1
        goingOn[column] = cell
        return
      }
      const covered = hiddenColumns.slice(column, column + cell.colSpan)
      const columnsLeft = cell.colSpan - covered.filter(Boolean).length
      if (columnsLeft === 0) return
      cell.colSpan = columnsLeft
      shown.push(cell)
    })
    row.replaceChildren(...shown)
  }
}
