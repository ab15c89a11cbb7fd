import { Sparkles } from 'lucide-react'
import { type KeyboardEvent, useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { ErrorBoundary } from '../../core/components/ErrorBoundary.tsx'
import { motionProps, useExitPresence } from '../../core/dialogs/useExitPresence.ts'
import { isComposing } from '../../core/keyboard/isComposing.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useSteadyInputs } from '../../core/screens/steadyInputs.tsx'
import { readUnsentText } from '../../core/state/unsentTexts.ts'
import { useLocalAiAccountId } from '../agent/providerStore.ts'
import type { ShortcutDocument } from './answers/message.ts'
import { Chat } from './chat/Chat.tsx'
import type { OpenDrafts } from './chat/ProposalCard.tsx'
import type { Situation } from './evidence/investigation.ts'
import { questionKey } from './questionKey.ts'
import { hasFailed, useLatestTest } from './useLatestTest.ts'
import './AiAssistantWidget.css'

interface AiAssistantWidgetProps extends Situation {
  readonly demoMode: boolean
  readonly onNavigate: (menu: AppMenuId, document?: ShortcutDocument) => void
  readonly drafts: OpenDrafts
}

/** The tab at the bottom of the window and its panel. Another account or workspace begins afresh. */
export function AiAssistantWidget(props: AiAssistantWidgetProps) {
  const accountId = useLocalAiAccountId()
  return <Dock key={`${accountId}:${props.workspace.id}`} accountId={accountId} {...props} />
}

function Dock({
  accountId,
  demoMode,
  onNavigate,
  drafts,
  ...situation
}: AiAssistantWidgetProps & { readonly accountId: Id | null }) {
  const t = useTranslator()
  const [panel, setPanel] = useState<'unused' | 'open' | 'closed'>('unused')
  const isOpen = panel === 'open'
  const { isPresent, state } = useExitPresence(isOpen)
  const latestTest = useLatestTest(situation.workspace.id)
  const launcher = useRef<HTMLButtonElement>(null)
  const region = useRef<HTMLElement>(null)

  const close = () => {
    const { activeElement } = document
    setPanel('closed')
    // Proposals may be applied only after the user has gone on elsewhere.
    if (activeElement === document.body || region.current?.contains(activeElement)) {
      launcher.current?.focus()
    }
  }
  // Changes take a while, and the user may be on another screen when they are done.
  const steadyDrafts = useSteadyInputs<OpenDrafts>({
    ...drafts,
    onOpenDraft(draft) {
      // Whoever has begun the next question by then goes on with it.
      if (!readUnsentText(questionKey(situation.workspace.id))) close()
      drafts.onOpenDraft(draft)
    },
  })
  const closeOnEscape = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && !isComposing(event)) close()
  }
  return (
    <div className="ai-dock">
      {panel !== 'unused' && (
        <section
          ref={region}
          className="ai-assistant"
          aria-label={t('Quorvane AI 도우미')}
          hidden={!isPresent}
          {...motionProps(state)}
          onKeyDown={closeOnEscape}
        >
          <ErrorBoundary>
            <Chat
              {...{ situation, latestTest, accountId, demoMode, isOpen }}
              drafts={steadyDrafts}
              onClose={close}
              onLeaveFor={({ target, document }) => {
                close()
                onNavigate(target, document)
              }}
            />
          </ErrorBoundary>
        </section>
      )}
      <button
        ref={launcher}
        type="button"
        className="ai-launcher"
        aria-label={t(isOpen ? 'Quorvane AI 채팅 닫기' : 'Quorvane AI 채팅 열기')}
        aria-expanded={isOpen}
        onClick={() => setPanel(isOpen ? 'closed' : 'open')}
      >
        <Sparkles />
        AI
        {latestTest && hasFailed(latestTest) && <span className="ai-launcher-dot" />}
      </button>
    </div>
  )
}
