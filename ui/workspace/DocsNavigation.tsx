import { FileText } from 'lucide-react'
import { memo } from 'react'
import { Button } from '../core/components/Button.tsx'
import { useTranslator } from '../core/language/useAppLanguage.ts'
import { NavigationPane } from '../core/layout/NavigationPane.tsx'
import { useLists } from './lists/WorkspaceLists.tsx'
import type { NavigationInputs } from './navigationInputs.ts'
import { beginNewDocument } from './operations/documents.ts'
import { openDialog } from './page/page.ts'
import { isSameTarget, type Kind } from './page/pageState.ts'
import { show } from './page/show.ts'

/** Everything that can be opened, by name. */
export const DocsNavigation = memo(function DocsNavigation(inputs: NavigationInputs) {
  const { page, mode, selection, rights, state } = inputs
  const t = useTranslator()
  const lists = useLists()
  const row = (kind: Kind, id: number, name: string) => (
    <li key={`${kind}:${id}`}>
      <button
        type="button"
        aria-current={isSameTarget(selection, { kind, id }) || undefined}
        onClick={() => void show(page, { kind, id })}
      >
        {name}
      </button>
    </li>
  )
  const actions = mode === 'documents' && rights.canImportDocuments && (
    <>
      <Button onClick={() => void beginNewDocument(page, null)}>{t('미분류 문서 추가')}</Button>
      <Button onClick={() => openDialog(page, { name: 'import', source: 'openapi' })}>
        {t('OpenAPI 가져오기')}
      </Button>
    </>
  )
  return (
    <NavigationPane
      title={mode === 'drafts' ? t('변경안') : t('API 문서')}
      icon={FileText}
      status={t(state.failure)}
      actions={actions}
    >
      <ul>
        {mode === 'drafts'
          ? [
              lists.drafts.map((draft) =>
                row('document-draft', draft.id, draft.sourceDocumentTitle),
              ),
              lists.categoryDrafts.map(({ id, name }) => row('category-draft', id, name)),
            ]
          : [
              lists.categories.map(({ id, name }) => row('category', id, name)),
              lists.documents.map(({ id, title }) => row('document', id, title)),
            ]}
      </ul>
    </NavigationPane>
  )
})
