import { Plus } from 'lucide-react'
import { useRef } from 'react'
import type { BodyFormat } from '../../../contract/api/rows.ts'
import { Button } from '../../core/components/Button.tsx'
import { translate } from '../../core/language/translate.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { createErrorResponseCard } from '../../model/newRows.ts'
import type { ErrorResponseEditRow } from '../../model/rows.ts'
import { focusWhenDrawn } from '../fieldTable/tableKeys.ts'
import { ErrorResponseCardEditor } from './ErrorResponseCardEditor.tsx'
import type { EditorTools } from './editorTools.ts'
import { NothingHere, Subhead } from './sectionParts.tsx'

interface ErrorResponseCardsProps {
  readonly cards: readonly ErrorResponseEditRow[]
  readonly format: BodyFormat
  readonly tools: EditorTools
}

export function ErrorResponseCards({ cards, format, tools }: ErrorResponseCardsProps) {
  const t = useTranslator()
  const addButton = useRef<HTMLButtonElement>(null)

  function addCard() {
    const card = createErrorResponseCard()
    tools.change((form) => ({ ...form, errorResponses: [...form.errorResponses, card] }))
    // It comes last, which may be far below the button.
    focusWhenDrawn(`[data-card-id="${card.id}"] input`)
  }

  return (
    <div className="docs-api-part">
      <Subhead title={t('오류 응답::many')} note={errorNote(format)}>
        {format !== 'NONE' && (
          <Button ref={addButton} icon={Plus} onClick={addCard}>
            {t('오류 응답 추가')}
          </Button>
        )}
      </Subhead>
      {format === 'NONE' && (
        <NothingHere
          title={t('응답 포맷이 `없음`으로 설정되어 있습니다.')}
          hint={t('오류 응답을 문서화하려면 위에서 `JSON` 또는 `XML`을 선택하세요.')}
        />
      )}
      {format !== 'NONE' && cards.length === 0 && (
        <NothingHere
          title={t('아직 등록된 오류 응답이 없습니다.')}
          hint={t('`400`, `401`, `404` 같은 코드별로 카드를 추가해 작성해보세요.')}
        />
      )}
      {format !== 'NONE' &&
        cards.map((card) => (
          <ErrorResponseCardEditor
            key={card.id}
            card={card}
            bodyFormat={format}
            tools={tools}
            focusAfterRemoval={addButton}
          />
        ))}
    </div>
  )
}

function errorNote(format: BodyFormat): string {
  switch (format) {
    case 'JSON':
      return translate('상태 코드별로 오류 응답 카드를 여러 개 만들 수 있습니다.')
    case 'XML':
      return translate('상태 코드별로 XML 오류 응답 예시를 작성할 수 있습니다.')
    case 'NONE':
      return translate('응답 포맷을 JSON 또는 XML로 바꾸면 오류 응답 예시를 작성할 수 있습니다.')
  }
}
