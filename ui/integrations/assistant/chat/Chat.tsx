import { Bot, FlaskConical, ShieldCheck, X } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { BrandMark } from '../../../core/brand/BrandLogo.tsx'
import { Banner } from '../../../core/components/Banner.tsx'
import { Button } from '../../../core/components/Button.tsx'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { joinClassNames } from '../../../core/components/joinClassNames.ts'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { AI_PROVIDER_NAMES } from '../../agent/toolStatus.ts'
import type { Shortcut } from '../answers/message.ts'
import { hasFailed } from '../useLatestTest.ts'
import { ChatMessage } from './ChatMessage.tsx'
import { type OpenDrafts, ProposalCard } from './ProposalCard.tsx'
import { QuestionForm } from './QuestionForm.tsx'
import { type ConversationInputs, useConversation } from './useConversation.ts'
import './Chat.css'

interface ChatProps extends ConversationInputs {
  readonly isOpen: boolean
  readonly drafts: OpenDrafts
  readonly onClose: () => void
  readonly onLeaveFor: (place: Pick<Shortcut, 'target' | 'document'>) => void
}

/** What the assistant's panel holds. It lives on while the panel is closed. */
export function Chat({ isOpen, drafts, onClose, onLeaveFor, ...inputs }: ChatProps) {
  const t = useTranslator()
  const { situation, latestTest, accountId, demoMode } = inputs
  const { provider, messages, isBusy, error, setError, send, takeBack } = useConversation(inputs)
  const box = useRef<HTMLTextAreaElement>(null)
  const list = useRef<HTMLDivElement>(null)

  useEffect(() => {
    if (isOpen) box.current?.focus()
  }, [isOpen])
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them moves the end of the list
  useEffect(() => {
    if (isOpen && list.current) list.current.scrollTop = list.current.scrollHeight
  }, [isOpen, messages, isBusy, error])

  const testStatus = latestTest?.response?.statusCode
  return (
    <>
      <header className="ai-chat-head">
        <BrandMark />
        <div>
          <strong>Quorvane AI</strong>
          <p>
            {provider
              ? t('{0} · 로컬 연결', { 0: AI_PROVIDER_NAMES[provider] })
              : t(demoMode ? '데모 모드' : '에이전트 연결 필요')}
          </p>
        </div>
        <IconButton icon={X} label={t('AI 채팅 닫기')} onClick={onClose} />
      </header>
      {latestTest && (
        <button
          type="button"
          className={joinClassNames('ai-test', hasFailed(latestTest) && 'is-error')}
          aria-disabled={isBusy}
          onClick={() =>
            send({
              content: t('최근 API 테스트 오류의 원인과 확인 순서를 분석해줘'),
              testedDocumentId: latestTest.documentId,
            })
          }
        >
          <FlaskConical />
          {testStatus ? t('최근 테스트 {0}', { 0: testStatus }) : t('최근 테스트 오류')}
          <b>{t('오류 분석')}</b>
        </button>
      )}
      <div ref={list} className="ai-messages" role="log">
        {messages.map((message, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: messages come and go only at the end
          <ChatMessage key={index} message={message} onShortcut={onLeaveFor}>
            {message.proposals && (
              <ProposalCard
                proposals={message.proposals}
                workspace={situation.workspace}
                accountId={accountId}
                drafts={drafts}
                onError={setError}
                nextFocus={box}
              />
            )}
          </ChatMessage>
        ))}
        {isBusy && (
          <p className="ai-thinking">
            <Spinner />
            {t('현재 데이터와 요청을 확인하고 있어요…')}
          </p>
        )}
      </div>
      <footer className="ai-chat-foot">
        {error && (
          <Banner
            tone="danger"
            action={
              <IconButton
                icon={X}
                size="xs"
                label={t('오류 닫기')}
                nextFocus={box}
                onClick={() => setError('')}
              />
            }
          >
            <div className="ai-chat-error">{t(error)}</div>
          </Banner>
        )}
        {!provider && !demoMode && situation.availableMenus.includes('ai-integration') && (
          <Button size="md" icon={Bot} onClick={() => onLeaveFor({ target: 'ai-integration' })}>
            {t('AI 에이전트 연결하기')}
          </Button>
        )}
        <QuestionForm
          workspaceId={situation.workspace.id}
          box={box}
          isBusy={isBusy}
          onSend={(content) => send({ content })}
          onTakeBack={takeBack}
        />
        <p className="ai-promise">
          <ShieldCheck />
          {t('변경은 제안 후 사용자가 승인해야 적용됩니다.')}
        </p>
      </footer>
    </>
  )
}
