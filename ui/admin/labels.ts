/*
 * Turns workspace properties, counts and times into the texts and badge tones of the admin pages.
 * Words are translated during the call, so a caller has to call again after a change of language.
 */
import type { Id } from '../../contract/api/common.ts'
import type { Workspace, WorkspaceScope } from '../../contract/api/workspaces.ts'
import type { BadgeTone } from '../core/components/Badge.tsx'
import { formatSeoulDateTime, type ServerTime } from '../core/display/dates.ts'
import { translate } from '../core/language/translate.ts'

export function workspaceScopeBadgeLabel(scope: WorkspaceScope): string {
  return scope === 'PERSONAL' ? translate('개인') : translate('협업')
}

export function workspaceScopeBadgeTone(scope: WorkspaceScope): BadgeTone {
  return scope === 'PERSONAL' ? 'accent' : 'success'
}

export function workspaceFormatLabel(xmlEnabled: boolean): string {
  return xmlEnabled ? 'XML + JSON' : translate('JSON 중심')
}

export function workspaceScopeDescription({ scope, sampleWorkspace }: Workspace): string {
  // The scope is checked first, so a personal sample workspace gets the personal text.
  if (scope === 'PERSONAL') return translate('개인 초안, 실험, 정리 흐름에 맞춘 공간입니다.')
  return sampleWorkspace
    ? translate('샘플 데이터로 협업 흐름과 권한 구조를 체험하는 공간입니다.')
    : translate('팀 문서 운영, 검토, 배포 흐름을 함께 관리하는 협업 공간입니다.')
}

export function workspaceStatusTags(
  workspace: Workspace,
  activeId: Id | null,
  defaultId: Id | null,
): string {
  const tags = [
    workspace.id === activeId && translate('현재 사용 중'),
    workspace.id === defaultId && translate('기본 공간'),
    workspace.sampleWorkspace && translate('샘플 공간'),
  ]
  // A condition that does not hold leaves a falsy entry, which the filter drops. A workspace that
  // is both active and default reads "현재 사용 중 · 기본 공간"; without a tag the joined text is empty and
  // "운영 중" takes its place.
  return tags.filter(Boolean).join(' · ') || translate('운영 중')
}

/** "--" while the count is not known: a zero would be a statement. */
export function formatCountWithUnit(
  count: number | null | undefined,
  unit: '{0}개' | '{0}명' | '{0}명::figure' | '{0}석' | '{0}건',
): string {
  // Null and undefined are tested by name so that 0 gets through and is shown with its unit.
  return count === null || count === undefined ? '--' : translate(unit, { 0: count })
}

export function formatDateTimeOrUnknown(time: ServerTime): string {
  return formatSeoulDateTime(time, translate('정보 없음'))
}
