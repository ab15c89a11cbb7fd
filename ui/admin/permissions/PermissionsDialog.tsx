import { ChevronRight, ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { cardClassName } from '../../core/components/SectionCard.tsx'
import { TabPanel, Tabs } from '../../core/components/Tabs.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { IntegrationGrants } from './IntegrationGrants.tsx'
import { ResourceGrants } from './ResourceGrants.tsx'
import '../columnsDialog.css'
import './PermissionsDialog.css'

const DIALOG_ID = 'workspace-permissions-dialog'
const PANEL_ID = 'workspace-permissions'

const HEADS = {
  documents: {
    title: '카테고리·문서별 작업 권한',
    description: '멤버의 수정, 검토, 배포 권한을 카테고리와 문서별로 지정합니다.',
  },
  integrations: {
    title: 'AI·Git 연동 권한',
    description: 'AI 연동과 Git 연동을 사용할 직책과 특정 계정을 지정합니다.',
  },
}

type PermissionsTab = keyof typeof HEADS

/** The card that opens the detailed permissions. Closing them, or changing the tab, loses nothing. */
export function PermissionsDialog({ workspaceId }: { readonly workspaceId: Id }) {
  const t = useTranslator()
  const [isOpen, setOpen] = useState(false)
  const [tab, setTab] = useState<PermissionsTab>('documents')
  const [wereIntegrationsOpened, setIntegrationsOpened] = useState(false)
  const [isSaving, onSavingChange] = useState(false)
  if (tab === 'integrations' && !wereIntegrationsOpened) setIntegrationsOpened(true)
  return (
    <>
      <button
        type="button"
        className={cardClassName('admin-permissions-entry')}
        aria-label={t('세부 권한')}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        aria-controls={DIALOG_ID}
        onClick={() => setOpen(true)}
      >
        <ShieldCheck />
        <span>
          <RowName>{t('세부 권한')}</RowName>
          <RowFact>{t('문서별 수정·검토·배포와 AI·Git 연동 허용')}</RowFact>
        </span>
        <ChevronRight />
      </button>
      <DialogPortal>
        <Dialog
          panelId={DIALOG_ID}
          width="columns"
          hasPanes
          className="admin-columns-dialog admin-permissions"
          label={t('세부 권한')}
          title={t(HEADS[tab].title)}
          description={t(HEADS[tab].description)}
          closeLabel={t('세부 권한 닫기')}
          initialFocus="panel"
          locksPage
          isOpen={isOpen}
          isBusy={isSaving}
          onClose={() => setOpen(false)}
        >
          <Tabs<PermissionsTab>
            className="admin-permissions-tabs"
            label={t('권한 종류')}
            panelId={PANEL_ID}
            tabs={[
              { id: 'documents', label: t('카테고리·문서'), disabled: isSaving },
              { id: 'integrations', label: t('AI·Git 연동'), disabled: isSaving },
            ]}
            active={tab}
            onChange={setTab}
          />
          <TabPanel id={PANEL_ID} active={tab} className="admin-permissions-panel">
            <div hidden={tab !== 'documents'}>
              <ResourceGrants {...{ workspaceId, onSavingChange }} />
            </div>
            {wereIntegrationsOpened && (
              <div hidden={tab !== 'integrations'}>
                <IntegrationGrants {...{ workspaceId, onSavingChange }} />
              </div>
            )}
          </TabPanel>
        </Dialog>
      </DialogPortal>
    </>
  )
}
