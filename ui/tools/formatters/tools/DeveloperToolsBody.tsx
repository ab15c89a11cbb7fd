import { Braces, Database } from 'lucide-react'
import { useId } from 'react'
import { type TabItem, TabPanel, Tabs } from '../../../core/components/Tabs.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { JsonFormatterTool } from './JsonFormatterTool.tsx'
import { SqlFormatterTool } from './SqlFormatterTool.tsx'
import type { ToolTab } from './toolsWindow.ts'

export interface ToolProps {
  /** A CSS length. */
  readonly editorHeight: string
  /** The text is no longer the sample. */
  readonly onEdit?: () => void
}

interface DeveloperToolsBodyProps extends ToolProps {
  readonly activeTab: ToolTab
  readonly onTabChange: (tab: ToolTab) => void
}

const TABS: readonly TabItem<ToolTab>[] = [
  { id: 'json', label: 'JSON Formatter', icon: Braces },
  { id: 'sql', label: 'SQL Formatter', icon: Database },
]

/** Both tools stay mounted: each may hold a text that exists nowhere else. */
export function DeveloperToolsBody({ activeTab, onTabChange, ...tool }: DeveloperToolsBodyProps) {
  const t = useTranslator()
  const panelId = useId()
  return (
    <>
      <Tabs
        label={t('도구')}
        className="app-tools-tabs"
        tabs={TABS}
        active={activeTab}
        onChange={onTabChange}
        panelId={panelId}
      />
      <TabPanel id={panelId} active={activeTab} className="app-tools-body">
        <div className="app-tools-tool" hidden={activeTab !== 'json'}>
          <JsonFormatterTool {...tool} />
        </div>
        <div className="app-tools-tool" hidden={activeTab !== 'sql'}>
          <SqlFormatterTool {...tool} />
        </div>
      </TabPanel>
    </>
  )
}
