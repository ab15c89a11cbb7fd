import { ChevronRight } from 'lucide-react'
import { useRef, useState } from 'react'
import { Field } from '../../core/components/Field.tsx'
import { showWholeText } from '../../core/components/showWholeText.ts'
import { TextAreaField, TextField } from '../../core/components/TextField.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { DocumentForm } from '../../model/payload.ts'
import { type EditedPath, pathBehind, typePath } from '../../model/request/pathEdits.ts'
import { PLACEHOLDER_BASE_URL, trimBaseUrl } from '../../model/request/requestUrl.ts'
import type { ParameterEditRow } from '../../model/rows.ts'
import type { Change, VersionMemo } from '../editing.ts'

const MAX_MEMO_LENGTH = 500

interface OverviewSectionProps {
  readonly id: string
  readonly path: EditedPath
  readonly description: string
  readonly change: Change<DocumentForm>
  readonly baseUrl: string | null
  readonly versionMemo: VersionMemo | undefined
}

export function OverviewSection({
  id,
  path,
  description,
  change,
  baseUrl,
  versionMemo,
}: OverviewSectionProps) {
  const t = useTranslator()
  const fallenRows = useRef<readonly ParameterEditRow[]>([])
  // A memo that was begun earlier must not go into this version unseen.
  const [holdsMemo] = useState(() => Boolean(versionMemo?.text))
  const shownBaseUrl = trimBaseUrl(baseUrl) || PLACEHOLDER_BASE_URL

  function changePath(text: string) {
    const typed = typePath(path, pathBehind(baseUrl, text), fallenRows.current)
    fallenRows.current = typed.fallenRows
    change((current) => ({ ...current, ...typed.path }))
  }

  return (
    <div id={id} className="docs-api-overview">
      <Field label="Request URL">
        {(control) => (
          <label className="docs-api-url">
            <span aria-hidden title={shownBaseUrl}>
              {shownBaseUrl}
            </span>
            <input
              {...control}
              type="text"
              aria-label="Request URL"
              autoComplete="off"
              spellCheck={false}
              placeholder="/members/{memberId}"
              value={path.endpointTemplate}
              onPointerMove={showWholeText}
              onChange={(event) => changePath(event.currentTarget.value)}
            />
          </label>
        )}
      </Field>
      <TextAreaField
        label={t('문서 설명')}
        controlClassName="docs-api-description"
        rows={2}
        placeholder={t('이 API의 목적, 호출 맥락과 주의할 점을 설명하세요.')}
        value={description}
        onChange={(description) => change((current) => ({ ...current, description }))}
      />
      {versionMemo && (
        <details className="docs-api-memo" open={holdsMemo}>
          <summary>
            <ChevronRight className="ui-disclosure-icon" />
            {t('버전 메모 추가')}
          </summary>
          <TextField
            label={t('버전 메모 추가')}
            hideLabel
            maxLength={MAX_MEMO_LENGTH}
            counter={`${versionMemo.text.trim().length}/${MAX_MEMO_LENGTH}`}
            placeholder={t('예: 응답 필드 구조 정리')}
            value={versionMemo.text}
            onChange={versionMemo.onChange}
          />
        </details>
      )}
    </div>
  )
}
