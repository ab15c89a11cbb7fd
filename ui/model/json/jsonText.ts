import { parseExactJson } from '../../../contract/json/exactJson.ts'
import { JsonFormatter } from './jsonFormatter.ts'

/** A JSON text that was checked. */
export interface JsonReading {
  /** Read when it is first asked for; numbers that a double would write in another way are `ExactNumber`s. */
  readonly value: unknown
  /** The text itself, indented by two blanks. */
  readonly pretty: string
  /** The text itself, without any blanks between its parts. */
  readonly compact: string
}

/** Checks and indents a JSON text; fails with a `JsonPlaceError`. */
export function readJson(text: string): JsonReading {
  return new CheckedText(text)
}

/** A class: browsers keep what a getter of an object literal refers to for much too long. */
class CheckedText implements JsonReading {
  readonly pretty: string
  private readonly text: string
  private result: { readonly value: unknown } | undefined

  constructor(text: string) {
    this.text = text
    this.pretty = new JsonFormatter(text, 'indented').format()
  }

  get compact(): string {
    return new JsonFormatter(this.text, 'compact').format()
  }

  get value(): unknown {
    this.result ??= { value: parseExactJson(this.text) }
    return this.result.value
  }
}

export function parseJson(text: string): unknown {
  return readJson(text).value
}
