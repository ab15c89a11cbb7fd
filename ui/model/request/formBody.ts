import { FILE_EXAMPLE } from '../../../contract/api/rows.ts'
import { ExactNumber } from '../../../contract/json/exactNumber.ts'
import { readWrittenJson, type WrittenMember, WrittenObject } from '../json/writtenJson.ts'

type FormPair = readonly [name: string, value: string]

/** A body of JSON fields that its header sends as a form. */
export interface FormBody {
  readonly kind: 'urlencoded' | 'multipart'
  readonly pairs: readonly FormPair[]
}

interface Header {
  readonly key: string
  readonly value: string
}

/** Null for a body that travels as it is written: its header names no form, or it is one already. */
export function formBodyOf(headers: readonly Header[], body: string): FormBody | null {
  const kind = formKind(headers.findLast(isContentType)?.value ?? '')
  if (!kind) return null
  try {
    const value = readWrittenJson(body)
    return value instanceof WrittenObject ? { kind, pairs: value.members.flatMap(pairsOf) } : null
  } catch {
    return null
  }
}

/** What is sent. A form of parts has their border in its header, too. */
export function writeForm<Row extends Header>(
  { kind, pairs }: FormBody,
  headers: readonly Row[],
): { readonly headers: readonly Row[]; readonly body: string } {
  if (kind === 'urlencoded') {
    return { headers, body: new URLSearchParams(pairs.map(([...pair]) => pair)).toString() }
  }
  return {
    headers: headers.map((header) =>
      isContentType(header)
        ? { ...header, value: `multipart/form-data; boundary=${BORDER}` }
        : header,
    ),
    body: `${pairs.map(writePart).join('')}--${BORDER}--\r\n`,
  }
}

export function isContentType({ key }: Header): boolean {
  return key.trim().toLowerCase() === 'content-type'
}

const BORDER = 'quorvane-form-part-7d1f9c'

function formKind(contentType: string): FormBody['kind'] | null {
  if (/^\s*application\/x-www-form-urlencoded\b/i.test(contentType)) return 'urlencoded'
  return /^\s*multipart\/form-data\b/i.test(contentType) ? 'multipart' : null
}

/** Members are "a[b]", and a list repeats its name. */
function pairsOf([name, value]: WrittenMember): FormPair[] {
  if (value === null) return [[name, '']]
  if (typeof value !== 'object') return [[name, String(value)]]
  if (value instanceof ExactNumber) return [[name, value.digits]]
  if (value instanceof WrittenObject) {
    return value.members.flatMap(([member, inner]) => pairsOf([`${name}[${member}]`, inner]))
  }
  return value.flatMap((item) => pairsOf([name, item]))
}

function writePart([name, value]: FormPair): string {
  const head = `--${BORDER}\r\nContent-Disposition: form-data; name="${quoted(name)}"`
  if (value !== FILE_EXAMPLE) return `${head}\r\n\r\n${value}\r\n`
  // An empty one: no page may open the reader's files.
  return `${head}; filename="file"\r\nContent-Type: application/octet-stream\r\n\r\n\r\n`
}

/** As browsers write names that would end the quoted text. */
function quoted(name: string): string {
  return name.replace(/["\r\n]/g, (sign) => encodeURIComponent(sign))
}
