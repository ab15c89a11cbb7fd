import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import type { Comparison } from '../base/comparison.ts'
import { categoryComparison } from '../categories/changes.ts'
import type { CategoryContent } from '../categories/content.ts'
import { BLANK_SPECIFICATION, unsaidBefore } from './blankSpecification.ts'
import { documentComparison, withoutIds } from './changes.ts'

// A draft is what its author changed: on top of a later version, everything else is as it stands there.

interface Written<Content> {
  readonly content: Content
  readonly fingerprint: string
}

interface Rebased<Content> {
  readonly content: Content
  /** The sections in which the author's text takes the place of an official change. */
  readonly replaced: readonly string[]
}

/** `base` is the fingerprint of what the author began with. */
export function rebaseCategory(
  base: string,
  own: Written<CategoryContent>,
  latest: Written<CategoryContent>,
): Rebased<CategoryContent> {
  return rebase(categoryComparison, base, own, latest, [])
}

export function rebaseDocument(
  base: string,
  own: Written<DocumentBodyInput>,
  latest: Written<DocumentBodyInput>,
  /** Read only when both sides changed an interface specification. */
  readBase: () => DocumentBodyInput,
): Rebased<DocumentBodyInput> {
  const together = inseparableSections(own.content, latest.content)
  const rebased = rebase(documentComparison, base, own, latest, together)
  const bothSpecify = [own, latest].every((one) => one.content.documentType === 'INTERFACE')
  if (!bothSpecify || !rebased.replaced.includes('본문')) return rebased
  const [before, ours, theirs] = [readBase(), own.content, latest.content].map((one) => one.content)
  const specification = rebaseSpecification(before, ours, theirs)
  return {
    content: { ...rebased.content, content: specification.content },
    replaced: rebased.replaced.filter((name) => name !== '본문' || specification.hasReplaced),
  }
}

function rebase<Content extends object, Name extends string>(
  comparison: Comparison<Content, Name>,
  base: string,
  own: Written<Content>,
  latest: Written<Content>,
  together: readonly (readonly Name[])[],
) {
  const changed = comparison.changedSections(base, own.fingerprint)
  const joined = together.filter((group) => group.some((name) => changed.includes(name))).flat()
  const kept = comparison.sections.filter((name) => changed.includes(name) || joined.includes(name))
  const official = comparison.changedSections(base, latest.fingerprint)
  const different = comparison.changedSections(own.fingerprint, latest.fingerprint)
  return {
    content: comparison.withSections(latest.content, kept, own.content),
    replaced: kept.filter((name) => official.includes(name) && different.includes(name)),
  }
}

type DocumentSection = (typeof documentComparison.sections)[number]

/** Groups that make sense only as one of the two sides has them. */
function inseparableSections(
  own: DocumentBodyInput,
  latest: DocumentBodyInput,
): readonly (readonly DocumentSection[])[] {
  if (own.documentType !== latest.documentType) {
    const free: readonly DocumentSection[] = ['문서 제목', '문서 설명']
    return [documentComparison.sections.filter((name) => !free.includes(name))]
  }
  const path: readonly DocumentSection[] = ['메서드·경로', '경로 파라미터']
  // Error responses are described in the format of the response.
  const hasSameFormat = own.responseBodyFormat === latest.responseBodyFormat
  return hasSameFormat ? [path] : [path, ['응답 본문', '오류 응답']]
}

/** Which rows a sample is made of. */
const SAMPLES = new Map([
  ['requestMappings', 'requestSample'],
  ['responseMappings', 'responseSample'],
])

/** The members of an interface specification count one by one. All three are JSON texts. */
function rebaseSpecification(base = '', own = '', latest = '') {
  const [before, ours, theirs] = [base, own, latest].map(readMembers)
  if (!before || !ours || !theirs) return { content: own, hasReplaced: true }
  const { members, replaced } = rebaseMembers(before, ours, theirs, BLANK_SPECIFICATION)
  const samples = replaced.flatMap((name) => SAMPLES.get(name) ?? [])
  const kept = samples.map((name) => [name, ours[name]])
  return {
    content: JSON.stringify({ ...members, ...Object.fromEntries(kept) }),
    hasReplaced: replaced.length > 0,
  }
}

function rebaseMembers(before: Members, ours: Members, theirs: Members, blank: Members) {
  const members: Record<string, unknown> = { ...theirs }
  const replaced: string[] = []
  for (const name of Object.keys({ ...before, ...ours })) {
    const own = ours[name]
    // Of a record, each member may be unsaid by itself.
    const unsaid = own && hasMembers(blank[name]) ? {} : unsaidBefore(own, blank[name])
    const [old = unsaid, official = unsaid] = [before[name], theirs[name]]
    if (isSame(old, own)) continue
    if (hasMembers(old) && hasMembers(own) && hasMembers(official)) {
      const inner = rebaseMembers(old, own, official, hasMembers(blank[name]) ? blank[name] : {})
      members[name] = inner.members
      if (inner.replaced.length > 0) replaced.push(name)
    } else {
      members[name] = own
      if (!isSame(old, official) && !isSame(own, official)) replaced.push(name)
    }
  }
  return { members, replaced }
}

type Members = Readonly<Record<string, unknown>>

function readMembers(json: string): Members | null {
  try {
    const parsed: unknown = JSON.parse(json.trim() || '{}')
    return hasMembers(parsed) ? parsed : null
  } catch {
    return null
  }
}

function hasMembers(value: unknown): value is Members {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

function isSame(one: unknown, other: unknown): boolean {
  const [a, b] = [one, other].map((value) => withoutIds(JSON.stringify(value ?? null)))
  return a === b
}
