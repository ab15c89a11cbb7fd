// The line diff beside npm `diff`, and how long comparisons of huge bodies and guides take to open.
import { diffArrays } from 'diff'
import { launchBrowser } from '../e2e/support/browser.ts'
import { SHEET_WINDOW, startSheet } from '../e2e/support/sheet.ts'
import { diffLines } from '../ui/editors/comparison/lineDiff.ts'
import { against, clickTime } from './editors/drawnTime.ts'
import { medianTimes } from './support/times.ts'

const LINES = 20_000
const PARAGRAPHS = 3000

const textOf = (lineAt: (index: number) => string) =>
  Array.from({ length: LINES }, (_, index) => lineAt(index)).join('\n')
const lineAt = (index: number) => `  "field${index}": "value ${index % 97}",`

const before = textOf(lineAt)
const edited = textOf((index) => (index % 100 === 50 ? `  "changed": ${index},` : lineAt(index)))
const other = textOf((index) => `  <item>${index}</item>`)

const { ours, theirs, different } = medianTimes({
  ours: () => diffLines(before, edited),
  // Splitting belongs to the timing, since diffLines starts from whole texts as well.
  theirs: () => diffArrays(before.split('\n'), edited.split('\n')),
  different: () => diffLines(before, other),
})
console.log(`20,000 lines, 1 % changed: ${against(ours, theirs, 'npm diff', 2)}`)
console.log(`20,000 wholly different lines: ${different.toFixed(0)} ms`)

const browser = await launchBrowser()
const sheet = await startSheet(() => browser.newPage(SHEET_WINDOW))
try {
  const page = await sheet.open({ page: 'comparison', lines: LINES })
  // The page is already loaded here. Only the button is timed, as the median of five presses.
  const opening = await clickTime(page.getByText('Open anew'))
  console.log(`the same, compared and drawn: ${opening.toFixed(0)} ms (at most 1,000)`)
  const guide = await sheet.open({ page: 'comparison', sample: 'guide', lines: PARAGRAPHS })
  const reading = await clickTime(guide.getByText('Open anew'))
  console.log(`a guide of 3,000 paragraphs, one changed: ${reading.toFixed(0)} ms`)
} finally {
  // Also reached when a measurement throws, so that the browser does not outlive it.
  await browser.close()
  await sheet.end()
}
