import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import type { GitAiOperationStatus, GitAiPreviewOperation } from '../../../../contract/api/git.ts'
import { Badge, type BadgeTone } from '../../../core/components/Badge.tsx'
import { Button } from '../../../core/components/Button.tsx'
import { MethodBadge } from '../../../core/display/MethodBadge.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { DocumentVersionDiff } from '../../../editors/comparison/DocumentVersionDiff.tsx'

const STATUSES: Readonly<Record<GitAiOperationStatus, readonly [string, BadgeTone]>> = {
  NEW: ['신규', 'success'],
  UPDATED: ['수정::state', 'warning'],
  UNCHANGED: ['유지', 'neutral'],
}

/** What an analysis would do to each API; one of them at a time shows its comparison. */
export function OperationList({
  operations,
}: {
  readonly operations: readonly GitAiPreviewOperation[]
}) {
  const t = useTranslator()
  const [openKey, setOpenKey] = useState<string | null>(null)
  return (
    <ul className="git-ai-operations">
      {operations.map(({ status, method, endpoint, title, before, after, changedSections }) => {
        const key = method + endpoint
        const isOpen = key === openKey
        const [label, tone] = STATUSES[status]
        return (
          <li key={key}>
            <div className="git-ai-operation">
              <Badge tone={tone} className={`git-ai-change is-${status.toLowerCase()}`}>
                {t(label)}
              </Badge>
              <MethodBadge method={method} />
              <code className="git-clipped" title={endpoint}>
                {endpoint}
              </code>
              <span className="git-clipped git-ai-title" title={title}>
                {title}
              </span>
              {after && (
                <Button
                  kind="ghost"
                  aria-expanded={isOpen}
                  onClick={() => setOpenKey(isOpen ? null : key)}
                >
                  <ChevronRight className="ui-disclosure-icon" data-open={isOpen} />
                  {t('변경 내용 보기')}
                </Button>
              )}
            </div>
            {isOpen && after && (
              <div className="git-ai-comparison">
                {status !== 'NEW' && (
                  <p className="git-help">
                    {changedSections?.map((section) => t(section)).join(' · ') || t('변경 없음')}
                  </p>
                )}
                <DocumentVersionDiff
                  current={after}
                  previous={before}
                  contextLabel={t('커밋 반영 전후 비교')}
                />
              </div>
            )}
          </li>
        )
      })}
    </ul>
  )
}
