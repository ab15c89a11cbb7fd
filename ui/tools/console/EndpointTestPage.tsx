import { FlaskConical } from 'lucide-react'
import type { Id } from '../../../contract/api/common.ts'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useEarlyScreenContext } from '../../core/screens/screenContext.ts'
import { useRequestStore } from './requests/useRequestStore.ts'
import type { ConsoleInputs } from './useFrameWishes.ts'
import { Workbench } from './Workbench.tsx'
import './EndpointTestPage.css'

/** The API test console. It is made anew for another user or workspace. */
export function EndpointTestPage(inputs: ConsoleInputs) {
  const t = useTranslator()
  const { user, workspace } = useEarlyScreenContext()
  return (
    <div className="app-test-page">
      {workspace ? (
        <SavedRequests userId={user.id} workspaceId={workspace.id} inputs={inputs} />
      ) : (
        <EmptyState icon={FlaskConical} title={t('워크스페이스를 선택해 주세요')}>
          {t('API 테스트는 선택한 워크스페이스 단위로 요청을 저장합니다.')}
        </EmptyState>
      )}
    </div>
  )
}

interface SavedRequestsProps {
  readonly userId: Id
  readonly workspaceId: Id
  readonly inputs: ConsoleInputs
}

function SavedRequests({ userId, workspaceId, inputs }: SavedRequestsProps) {
  const t = useTranslator()
  const store = useRequestStore(userId, workspaceId)
  if (store) return <Workbench store={store} workspaceId={workspaceId} inputs={inputs} />
  return <Skeleton label={t('불러오는 중')} isHeldBack isPage />
}
