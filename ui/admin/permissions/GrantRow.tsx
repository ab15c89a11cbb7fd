/*
 * Draws the table row of one member: name, a fixed mark for reading, a checkbox for each right and
 * a reset button. The row keeps no rights of its own. It lays the unsaved ticks over the grant and
 * reports each press through onTick, and the props that come back decide what it shows next. Being
 * memoized, it relies on props that keep their identity while nothing about the member changes.
 */
import { Eye } from 'lucide-react'
import { memo, useRef } from 'react'
import type { ResourcePermissionGrant } from '../../../contract/api/permissions.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { Checkbox } from '../../core/components/Checkbox.tsx'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { accountName } from '../../core/display/accountName.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { RoleBadge } from '../RoleBadge.tsx'
import type { Ticks } from './changes.ts'
import {
  draftOf,
  isPermissionLocked,
  NO_GRANT,
  permissionCheckboxValue,
  RESOURCE_PERMISSIONS,
  type ResourcePermission,
} from './grants.ts'

interface GrantRowProps {
  readonly grant: ResourcePermissionGrant
  /** Those that are not saved yet. */
  readonly ticks: Ticks<ResourcePermission> | undefined
  readonly isSaving: boolean
  /** Keeps its identity, or a tick draws every row anew. */
  readonly onTick: (grant: ResourcePermissionGrant, ticks: Ticks<ResourcePermission>) => void
}

/** One member's rights on the target. */
export const GrantRow = memo(function GrantRow({ grant, ticks, isSaving, onTick }: GrantRowProps) {
  const t = useTranslator()
  const draft = draftOf(grant, ticks)
  // Looks at the draft and not at the saved grant: a right that is ticked but unsaved can be reset
  // already, and after a reset the button turns off without waiting for a save.
  const hasDirectGrant = Object.values(draft).includes(true)
  // A checkbox reports just its own right, such as { canEdit: true }, while the reset button sends
  // NO_GRANT. Saving and a locked right each disable a box. Its label joins the display name with
  // the untranslated key, as in "User 1 canEdit".
  return (
    <tr className="is-two-line">
      <td>
        <Member grant={grant} />
      </td>
      <td>
        <Eye role="img" aria-label={t('읽기')} />
      </td>
      {RESOURCE_PERMISSIONS.map((right) => (
        <td key={right}>
          <Checkbox
            hideLabel
            className="admin-grant"
            label={`${grant.displayName} ${right}`}
            checked={permissionCheckboxValue(grant, draft, right)}
            disabled={isSaving || isPermissionLocked(grant, right)}
            onChange={(isTicked) => onTick(grant, { [right]: isTicked })}
          />
        </td>
      ))}
      <td>
        <ResetButton
          disabled={isSaving || grant.adminLocked || !hasDirectGrant}
          onReset={() => onTick(grant, NO_GRANT)}
        />
      </td>
    </tr>
  )
})

function Member({ grant }: { readonly grant: ResourcePermissionGrant }) {
  const t = useTranslator()
  // The title carries the full username, because the visible text has gone through accountName and
  // may be cut off.
  const { displayName, username } = grant
  return (
    <>
      <div className="admin-grantee">
        <RowName truncated>{displayName}</RowName>
        <RoleBadge of={grant.workspaceRole} />
        <Badge tone="outline">{t(grant.sourceLabel)}</Badge>
      </div>
      <RowFact truncated title={username}>
        {accountName(username)}
      </RowFact>
    </>
  )
}

interface ResetButtonProps {
  readonly disabled: boolean
  readonly onReset: () => void
}

/** It disables itself, and its place keeps the focus. */
function ResetButton({ disabled, onReset }: ResetButtonProps) {
  const t = useTranslator()
  // With a tabIndex of -1 the wrapper can take the focus from code without becoming a tab stop.
  // The button names it as nextFocus, since a disabled button cannot hold the focus.
  const place = useRef<HTMLDivElement>(null)
  return (
    <div ref={place} tabIndex={-1}>
      <Button kind="ghost" disabled={disabled} nextFocus={place} onClick={onReset}>
        {t('초기화')}
      </Button>
    </div>
  )
}
