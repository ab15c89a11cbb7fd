import { Plus } from 'lucide-react'
import { useState } from 'react'
import type { CategoryDetail } from '../../../contract/api/categories.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { SectionCard } from '../../core/components/SectionCard.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { TextAreaField, TextField } from '../../core/components/TextField.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { CategoryForm } from '../../model/categoryForm.ts'
import { PLACEHOLDER_BASE_URL, trimBaseUrl } from '../../model/request/requestUrl.ts'
import { cleanHeaderEditRows } from '../../model/rows.ts'
import type { Change } from '../editing.ts'
import { EditableHeaderTable } from '../fieldTable/EditableHeaderTable.tsx'
import { useHeaderRows } from '../fieldTable/useHeaderRows.ts'
import { appliedBaseUrl, baseUrlHint, headerHint, inheritedHeaderRows } from './inheritance.ts'
import '../../core/components/Field.css'

interface SettingsProps {
  readonly detail: CategoryDetail
  readonly form: CategoryForm
  readonly change: Change<CategoryForm>
  readonly isEditable: boolean
}

export function CommonSettingsSection(props: SettingsProps) {
  const t = useTranslator()
  const { detail, form, change, isEditable } = props
  const effectiveBaseUrl = trimBaseUrl(detail.effectiveBaseUrl)
  return (
    <section className="docs-category-section">
      <SectionTitle title={t('공통 설정')} />
      <div className="app-field-row">
        <Setting
          label={t('카테고리 이름')}
          placeholder={t('카테고리 이름')}
          hint={t('문서함과 공유 화면에서 공통으로 노출되는 카테고리 이름입니다.')}
          isEditable={isEditable}
          value={form.name}
          onChange={(name) => change((old) => ({ ...old, name }))}
        />
        <Setting
          className="docs-category-url"
          label={t('기본 URL')}
          placeholder={effectiveBaseUrl || t('{0} 또는 /api', { 0: PLACEHOLDER_BASE_URL })}
          hint={baseUrlHint(detail, form.baseUrl)}
          spellCheck={false}
          isEditable={isEditable}
          value={isEditable ? form.baseUrl : appliedBaseUrl(detail, form.baseUrl)}
          onChange={(baseUrl) => change((old) => ({ ...old, baseUrl }))}
        />
      </div>
      <HeaderCard {...props} />
    </section>
  )
}

interface SettingProps {
  readonly label: string
  readonly placeholder: string
  readonly hint: string
  readonly value: string
  readonly onChange: (value: string) => void
  readonly spellCheck?: boolean
  readonly className?: string
  readonly isEditable: boolean
}

/** Read, it is a text like any other, and as long as it has to be. */
function Setting({ isEditable, placeholder, ...field }: SettingProps) {
  return isEditable ? (
    <TextField placeholder={placeholder} controlClassName="docs-category-setting" {...field} />
  ) : (
    <TextAreaField
      placeholder="-"
      rows={1}
      readOnly
      tabIndex={-1}
      controlClassName="docs-category-setting"
      {...field}
    />
  )
}

function HeaderCard({ detail, form, change, isEditable }: SettingsProps) {
  const t = useTranslator()
  const [isOpen, setOpen] = useState(true)
  const editing = useHeaderRows(
    (update) => change((old) => ({ ...old, headers: update(old.headers) })),
    'category-header',
  )
  const rows = isEditable ? form.headers : cleanHeaderEditRows(form.headers)
  const inheritedRows = inheritedHeaderRows(detail, rows)

  function addHeader() {
    setOpen(true)
    editing.add()
  }

  return (
    <div className="docs-category-headers">
      <SectionCard
        title={t('요청 헤더')}
        expanded={isOpen}
        onToggle={() => setOpen(!isOpen)}
        right={
          <>
            <Badge>{t('카테고리 공통')}</Badge>
            <span>{t('{0}개', { 0: inheritedRows.length + rows.length })}</span>
            <Button
              icon={Plus}
              disabled={!isEditable}
              className={isEditable ? undefined : 'ui-visually-hidden'}
              onClick={addHeader}
            >
              {t('헤더 추가')}
            </Button>
          </>
        }
      >
        <EditableHeaderTable
          owner="category"
          rows={rows}
          inheritedRows={inheritedRows}
          editing={editing}
          readOnly={!isEditable}
        />
      </SectionCard>
      <p className="app-field-foot">{headerHint(detail, rows)}</p>
    </div>
  )
}
