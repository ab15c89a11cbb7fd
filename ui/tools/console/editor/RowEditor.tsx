import { Plus } from 'lucide-react'
import { useRef } from 'react'
import { headerFault } from '../../../../contract/api/endpointTest.ts'
import { Button } from '../../../core/components/Button.tsx'
import { TextAreaField } from '../../../core/components/TextField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { CellCheckbox, CellInput, RemoveRowButton } from '../../../editors/fieldTable/cells.tsx'
import { type EndpointHeaderRow, headerOf, isEnabledWith } from '../requests/records.ts'
import type { RowEditing } from './useRowEditing.ts'
import './RowEditor.css'

interface RowEditorProps {
  readonly editing: RowEditing
  /** The row because of which nothing was sent. It is marked until it is put right. */
  readonly refusedId?: string | null
}

/** Query parameters or headers. */
export function RowEditor({ editing, refusedId }: RowEditorProps) {
  const t = useTranslator()
  const { rows, words, bulkText, patch } = editing
  /** As the caret found it: a value that is only typed anew switches nothing on. */
  const former = useRef<EndpointHeaderRow>(null)
  if (bulkText !== null) return <BulkEditor editing={editing} />
  return (
    <div className="app-test-rows" data-keyboard-group tabIndex={-1}>
      {rows.length === 0 && <p className="app-test-nothing">{t(words.none)}</p>}
      {rows.map((row) => {
        const { id, key, value, description, enabled } = row
        const fault = id === refusedId ? headerFault(headerOf(row)) : null
        return (
          <div key={id} className="app-test-row" data-enabled={enabled}>
            <CellCheckbox
              label={t('사용')}
              title={t('사용')}
              value={enabled}
              onChange={(next) => patch(id, { enabled: next })}
            />
            <CellInput
              className="app-test-cell"
              ref={(field) => editing.focusIfAdded(id, field)}
              isCode
              aria-invalid={fault === 'key' || undefined}
              label={t(words.key)}
              placeholder={t('키')}
              title={description || undefined}
              value={key}
              onChange={(next) => patch(id, { key: next })}
            />
            <CellInput
              className="app-test-cell"
              isCode
              aria-invalid={fault === 'value' || undefined}
              label={t(words.value)}
              placeholder={t('값')}
              autoComplete="off"
              value={value}
              onFocus={() => {
                former.current = row
              }}
              onChange={(next) =>
                patch(id, {
                  value: next,
                  sealed: undefined,
                  enabled: isEnabledWith(next, former.current ?? row),
                })
              }
            />
            <RemoveRowButton label={t('삭제')} onRemove={() => editing.remove(id)} />
          </div>
        )
      })}
    </div>
  )
}

export function RowActions({ editing }: Pick<RowEditorProps, 'editing'>) {
  const t = useTranslator()
  const isBulk = editing.bulkText !== null
  return (
    <div className="app-test-row-actions">
      <Button
        ref={editing.bulkButton}
        kind="ghost"
        lang="en"
        onClick={isBulk ? editing.closeBulk : editing.openBulk}
      >
        {isBulk ? 'Key-Value Edit' : 'Bulk Edit'}
      </Button>
      {!isBulk && (
        <Button icon={Plus} onClick={editing.add}>
          {t('추가')}
        </Button>
      )}
    </div>
  )
}

function BulkEditor({ editing }: Pick<RowEditorProps, 'editing'>) {
  const t = useTranslator()
  const { words, bulkText, bulkButton } = editing
  return (
    <div className="app-test-bulk">
      <TextAreaField
        hideLabel
        className="app-test-text"
        label={t(words.bulk)}
        placeholder={words.bulkExample}
        autoComplete="off"
        spellCheck={false}
        value={bulkText ?? ''}
        onChange={editing.changeBulk}
      />
      <footer>
        <Button nextFocus={bulkButton} onClick={editing.closeBulk}>
          {t('적용')}
        </Button>
        <Button kind="ghost" nextFocus={bulkButton} onClick={editing.undoBulk}>
          {t('취소')}
        </Button>
      </footer>
    </div>
  )
}
