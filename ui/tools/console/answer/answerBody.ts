// Knows nothing of the page, so that a worker can run it.
import { readJson } from '../../../model/json/jsonText.ts'
import { withLetters } from '../../../model/json/withLetters.ts'

export interface AnswerBody {
  readonly body: string
  readonly contentType: string
}

export interface BodyReading {
  /** Indented, with every digit of its numbers. Null for a body that is no JSON. */
  readonly prettyJson: string | null
  readonly byteCount: number
}

export function readAnswerBody({ body, contentType }: AnswerBody): BodyReading {
  const mayBeJson = /json/i.test(contentType) || /^\s*["[{]/.test(body)
  return {
    prettyJson: mayBeJson ? indent(body.trim()) : null,
    byteCount: new TextEncoder().encode(body).length,
  }
}

function indent(text: string): string | null {
  try {
    return withLetters(readJson(text).pretty)
  } catch {
    return null
  }
}
