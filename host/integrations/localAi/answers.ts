import type {
  AiChangeProposal,
  AiNavigationShortcut,
  LocalAiChatResult,
  LocalAiImportResult,
} from '../../../contract/ai.ts'
import { HTTP_METHODS } from '../../../contract/api/rows.ts'
import { APP_MENU_IDS } from '../../../contract/menus.ts'
import { nativeText } from '../../texts.ts'
import { membersOf } from './members.ts'
import { PROPOSAL_TYPES } from './schemas.ts'

/** The JSON value in an answer, which a model may have put into a fence or between sentences. */
export function extractJson(answer: string): unknown {
  const text = answer.trim()
  if (!text) throw new Error(nativeText('AI가 빈 응답을 반환했습니다.'))
  const unfenced = text.replace(/^```(?:json)?/i, '').replace(/```$/, '')
  const embedded = unfenced.slice(unfenced.indexOf('{'), unfenced.lastIndexOf('}') + 1)
  for (const candidate of [unfenced, embedded]) {
    try {
      return JSON.parse(candidate)
    } catch {
      // The parser's own words name a position, which says nothing to the user.
    }
  }
  throw new Error(nativeText('AI 응답을 JSON으로 해석하지 못했습니다.'))
}

/** The answer inside the envelope that Claude Code prints. */
export function normalizeClaudeOutput(stdout: string): string {
  const envelope = extractJson(stdout)
  const { result } = membersOf(envelope)
  return typeof result === 'string' ? result : JSON.stringify(envelope)
}

/** The reason in such an envelope, if it reports a failure. */
export function claudeFailureOf(stdout: string): string | null {
  try {
    const { is_error, result, subtype } = membersOf(extractJson(stdout))
    return is_error === true ? (textOf(result) ?? textOf(subtype) ?? '') : null
  } catch {
    return null
  }
}

export function validateImportResult(answer: unknown): LocalAiImportResult {
  const { summary, openApiJson, warnings } = membersOf(answer)
  const isText = typeof openApiJson === 'string'
  // Minutes of analysis are not thrown away because the document came as an object.
  if (
    typeof summary !== 'string' ||
    !(isText || isObject(openApiJson)) ||
    !Array.isArray(warnings)
  ) {
    throw new Error(nativeText('AI의 API 문서 분석 결과 형식이 올바르지 않습니다.'))
  }
  const document = membersOf(isText ? extractJson(openApiJson) : openApiJson)
  if (typeof document.openapi !== 'string' || !isObject(document.paths)) {
    throw new Error(nativeText('AI가 만든 결과에 유효한 OpenAPI 버전 또는 paths가 없습니다.'))
  }
  return {
    mode: 'source-import',
    summary: summary.trim(),
    openApiJson: JSON.stringify(document),
    warnings: firstFitting(50, warnings, textOf),
  }
}

/** Not every tool is held to the schema, so each field is checked and what does not fit is dropped. */
export function validateChatResult(answer: unknown): LocalAiChatResult {
  const { message, actions, shortcuts, warnings } = membersOf(answer)
  if (typeof message !== 'string' || !Array.isArray(actions) || !Array.isArray(warnings)) {
    throw new Error(nativeText('AI 대화 응답 형식이 올바르지 않습니다.'))
  }
  return {
    mode: 'workspace-chat',
    message: message.trim(),
    actions: firstFitting(10, actions, proposalOf),
    shortcuts: Array.isArray(shortcuts) ? firstFitting(3, shortcuts, shortcutOf) : [],
    warnings: firstFitting(20, warnings, textOf),
  }
}

function proposalOf(entry: unknown): AiChangeProposal | null {
  const action = membersOf(entry)
  const type = oneOf(PROPOSAL_TYPES, action.type)
  if (!type) return null
  const categoryId = idOf(action.categoryId)
  return {
    type,
    reason: textOf(action.reason) ?? '',
    documentId: idOf(action.documentId),
    categoryName: textOf(action.categoryName),
    parentCategoryId: idOf(action.parentCategoryId),
    title: textOf(action.title),
    description: textOf(action.description),
    method: oneOf(HTTP_METHODS, action.method),
    endpoint: textOf(action.endpoint),
    // An unreadable target must not turn into a move out of every category.
    changeCategory: action.changeCategory === true && categoryId === action.categoryId,
    categoryId,
  }
}

function shortcutOf(entry: unknown): AiNavigationShortcut | null {
  const shortcut = membersOf(entry)
  const target = oneOf(APP_MENU_IDS, shortcut.target)
  const label = textOf(shortcut.label)
  if (!target || label === null) return null
  const documentId = idOf(shortcut.documentId)
  const versionId = target === 'docs' && documentId !== null ? idOf(shortcut.versionId) : null
  return {
    target,
    label,
    description: textOf(shortcut.description) ?? '',
    documentId,
    versionId: versionId !== null && versionId > 0 ? versionId : null,
  }
}

function firstFitting<Item>(
  limit: number,
  entries: readonly unknown[],
  read: (entry: unknown) => Item | null,
): Item[] {
  return entries.flatMap((entry) => read(entry) ?? []).slice(0, limit)
}

function oneOf<Value>(values: readonly Value[], value: unknown): Value | null {
  return values.find((one) => one === value) ?? null
}

function textOf(value: unknown): string | null {
  return typeof value === 'string' ? value : null
}

function idOf(value: unknown): number | null {
  return typeof value === 'number' && Number.isSafeInteger(value) ? value : null
}

function isObject(value: unknown): boolean {
  return typeof value === 'object' && value !== null
}
