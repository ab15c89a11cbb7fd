import { FILE_EXAMPLE } from '../../../contract/api/rows.ts'
import { ExactNumber } from '../../../contract/json/exactNumber.ts'
import {
  readWrittenJson,
  type WrittenMember,
  WrittenObject,
  writtenText,
} from '../json/writtenJson.ts'

/** A body of JSON fields that its header sends as a form. */
export type FormBody =
  | { readonly kind: 'urlencoded'; readonly pairs: readonly FormPair[] }
  | { readonly kind: 'multipart'; readonly parts: readonly FormPart[] }

type FormPair = readonly [name: string, value: string]

export interface FormPart {
  readonly name: string
  readonly value: string
  readonly type: 'text' | 'file' | 'json'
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
    if (!(value instanceof WrittenObject)) return null
    const { members } = value
    return kind === 'multipart'
      ? { kind, parts: members.flatMap(partsOf) }
      : { kind, pairs: members.flatMap(pairsOf) }
  } catch {
    return null
  }
}

/** What is sent. A form of parts has their border in its header, too. */
export function writeForm<Row extends Header>(
  form: FormBody,
  headers: readonly Row[],
): { readonly headers: readonly Row[]; readonly body: string } {
  if (form.kind === 'urlencoded') {
    return { headers, body: new URLSearchParams(form.pairs.map(([...pair]) => pair)).toString() }
  }
  return {
    headers: headers.map((header) =>
      isContentType(header)
        ? { ...header, value: `multipart/form-data; boundary=${BORDER}` }
        : header,
    ),
    body: `${form.parts.map(writePart).join('')}--${BORDER}--\r\n`,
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

/** Servers read an object only from a part that says what it is. */
function partsOf(member: WrittenMember): FormPart[] {
  const [name, value] = member
  if ([value].flat().some((item) => item instanceof WrittenObject)) {
    return [{ name, value: writtenText(value), type: 'json' }]
  }
  return pairsOf(member).map(([name, value]) => ({
    name,
    value,
    type: value === FILE_EXAMPLE ? 'file' : 'text',
  }))
}

function writePart({ name, value, type }: FormPart): string {
  const head = `--${BORDER}\r\nContent-Disposition: form-data; name="${quoted(name)}"`
  switch (type) {
    case 'text':
      return `${head}\r\n\r\n${value}\r\n`
    case 'json':
      return `${head}\r\nContent-Type: application/json\r\n\r\n${value}\r\n`
    case 'file':
      // An empty one: no page may open the reader's files.
      return `${head}; filename="file"\r\nContent-Type: application/octet-stream\r\n\r\n\r\n`
  }
}

/** As browsers write names that would end the quoted text. */
function quoted(name: string): string {
  return name.replace(/["\r\n]/g, (sign) => encodeURIComponent(sign))
}
