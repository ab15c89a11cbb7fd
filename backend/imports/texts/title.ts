import { cut } from '../../base/text.ts'
import { LONGEST_LINE } from '../../http/input.ts'
import { plainText, textWithoutAddresses } from './plainText.ts'

/** A text that names something, although files put anything there. */
export interface Title {
  readonly title: string
  /** All of the text, where the title is only a part of it. */
  readonly whole: string
}

export function readTitle(source: string): Title {
  const [line = ''] = textWithoutAddresses(source).split('\n')
  const title = cut(line.replace(/^- /, ''), LONGEST_LINE)
  const whole = plainText(source)
  return { title, whole: whole.replace(/^- /, '') === title ? '' : whole }
}

/** A description that lacks nothing of what the title leaves out. */
export function withWhole({ whole }: Title, description: string): string {
  if (description.includes(whole)) return description
  return description ? `${whole}\n\n${description}` : whole
}
