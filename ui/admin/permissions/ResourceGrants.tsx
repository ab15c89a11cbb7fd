import { useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { listCategories } from '../../core/api/categories.ts'
import { listDocuments } from '../../core/api/documents.ts'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { TreeSearchBox } from '../../core/components/TreeSearchBox.tsx'
import { useSearchedTree } from '../../core/components/useSearchedTree.ts'
import { mayLeaveUnsavedWork } from '../../core/dialogs/unsavedWork.ts'
import { useQuestion } from '../../core/dialogs/useQuestion.ts'
import { errorText } from '../../core/errorText.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useSteadyInputs } from '../../core/screens/steadyInputs.tsx'
import { useLoaded } from '../../core/state/useLoaded.ts'
import { useSearchText } from '../../core/state/useSearchText.ts'
import { GrantsFooter } from './GrantsFooter.tsx'
import { targetGrantSource } from './grants.ts'
import { MemberGrants } from './MemberGrants.tsx'
import { TargetTree } from './TargetTree.tsx'
import { buildPermissionTargetTree, firstTargetKey } from './targetTree.ts'
import { useGrants } from './useGrants.ts'

interface ResourceGrantsProps {
  readonly workspaceId: Id
  readonly onSavingChange: (isSaving: boolean) => void
}

/** Who may edit, review and publish one category or document beyond their role. */
export function ResourceGrants({ workspaceId, onSavingChange }: ResourceGrantsProps) {
  const t = useTranslator()
  const confirm = useQuestion()
  const search = useSearchText()
  const targets = useLoaded(String(workspaceId), (signal) => readTargets(workspaceId, signal), null)
  const [chosenKey, setChosenKey] = useState<string | null>(null)
  const currentKey = chosenKey ?? targets.value?.firstKey ?? null
  const target = targets.value?.rows.find(({ key }) => key === currentKey)
  const grants = useGrants(target ? targetGrantSource(workspaceId, target) : null, onSavingChange)

  const { choose } = useSteadyInputs({
    choose: async (key: string) => {
      if (key === currentKey) return
      if (!(await mayLeaveUnsavedWork(grants.changes.size > 0, confirm))) return
      grants.discard()
      setChosenKey(key)
    },
  })

  const scroller = useSearchedTree(search.query)
  const hasFailed = Boolean(targets.failure) && !targets.isLoading
  return (
    <>
      <div className="admin-columns">
        <div>
          <div className="admin-column-tools">
            <TreeSearchBox search={search} label={t('카테고리 또는 문서 검색')} caption="" />
          </div>
          <div ref={scroller} className="admin-column-scroll">
            {hasFailed && (
              <ErrorPanel
                message={t(errorText(targets.failure, '권한 대상 목록을 불러오지 못했습니다.'))}
                onReload={targets.reload}
              />
            )}
            {targets.isLoading && (
              <Skeleton
                className="admin-grants-waiting"
                label={t('권한 대상을 불러오는 중입니다.')}
              />
            )}
            {targets.value && (
              <TargetTree
                rows={targets.value.rows}
                query={search.query}
                currentKey={currentKey}
                onChoose={choose}
              />
            )}
          </div>
        </div>
        <MemberGrants target={target} grants={grants} />
      </div>
      {!grants.failure && (
        <GrantsFooter
          grants={grants}
          hint={t(
            '체크 해제할 수 없는 권한은 관리자 또는 워크스페이스 역할에서 이미 부여된 권한입니다.',
          )}
          saveLabel={t('권한 저장')}
        />
      )}
    </>
  )
}

async function readTargets(workspaceId: Id, signal: AbortSignal) {
  const [categories, documents] = await Promise.all([
    listCategories(workspaceId, { signal }),
    listDocuments(workspaceId, undefined, { signal }),
  ])
  return {
    rows: buildPermissionTargetTree(categories, documents),
    firstKey: firstTargetKey(categories, documents),
  }
}
