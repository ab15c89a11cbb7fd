/*
 * Draws one local AI tool as a card: its status, what was found on the computer, and buttons to
 * connect, disconnect or open it. Everything shown comes from the tool's status record and the
 * flags of the page; the card's own state is only whether an opening is under way. The disconnect
 * button is shared with the page's summary, so both follow the same lock.
 */
import { Check, CircleCheck, CircleMinus, ExternalLink, SquareTerminal } from 'lucide-react'
import { type ComponentProps, useRef, useState } from 'react'
import type { LocalAiClientStatus } from '../../../contract/ai.ts'
import { Avatar } from '../../core/components/Avatar.tsx'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { AI_PROVIDER_NAMES, localAiStatusLabel } from '../agent/toolStatus.ts'
import './LocalAiProviderCard.css'

/** What the cards show while nothing is known of this computer. */
export const UNCHECKED_TOOLS = (['codex', 'claude'] as const).map(
  (id): LocalAiClientStatus => ({
    id,
    name: AI_PROVIDER_NAMES[id],
    installed: false,
    cliInstalled: false,
    appInstalled: false,
    authenticated: false,
    authStatus: 'not-installed',
    version: null,
    canLaunch: false,
  }),
)

/**
 * Translates the tones of localAiStatusLabel into those of Badge; a new tone there needs an entry
 * here.
 */
const BADGE_TONES = { ready: 'success', warning: 'warning', muted: 'neutral' } as const

/**
 * Looked up by tool id and translated when rendered, so each provider needs its own entry.
 */
const PRIVACY_NOTES = {
  codex:
    'Codex CLI의 로컬 인증 상태를 사용합니다. Quorvane은 키나 설정 파일 내용을 읽거나 저장하지 않습니다.',
  claude:
    'Claude Code CLI의 로컬 인증 상태를 사용합니다. Quorvane은 Anthropic 인증 정보나 설정 파일 내용을 읽거나 저장하지 않습니다.',
}

interface LocalAiProviderCardProps {
  readonly tool: LocalAiClientStatus
  /** The first check has not answered yet. */
  readonly isAwaited: boolean
  readonly isConnected: boolean
  /** An analysis runs, so the agent stays. */
  readonly isLocked: boolean
  readonly onConnect: () => void
  readonly onDisconnect: () => void
  /**
   * The busy state lasts until this promise resolves. A rejection would leave the button busy, so
   * the caller has to handle its own errors.
   */
  readonly onOpenApp: () => Promise<void>
}

export function LocalAiProviderCard(props: LocalAiProviderCardProps) {
  const { tool, isAwaited, isConnected, isLocked, onConnect, onDisconnect, onOpenApp } = props
  const t = useTranslator()
  const [isOpening, setOpening] = useState(false)
  // The two buttons name each other as next focus: connecting disables this one, and disconnecting
  // removes the other, so keyboard focus would be lost without a successor.
  const connectButton = useRef<HTMLButtonElement>(null)
  const disconnectButton = useRef<HTMLButtonElement>(null)
  // The badge shows this label only for a tool that is neither connected nor still awaited.
  const { label, detail, tone } = localAiStatusLabel(tool)

  async function openApp() {
    setOpening(true)
    await onOpenApp()
    setOpening(false)
  }

  // A version that begins with a digit gets a "v", so "1.2.0" becomes "v1.2.0" while "v1.2.0"
  // stays as it is; null gives the text for an unknown version. Connecting requires a confirmed
  // login, but a tool already connected keeps its badge and its disconnect button even when the
  // login is not confirmed.
  return (
    <article className="ai-tool" aria-label={tool.name} aria-busy={isAwaited}>
      <header>
        <Avatar shape="square">
          <SquareTerminal />
        </Avatar>
        <div>
          <h3>{tool.name}</h3>
          <small>{tool.version?.replace(/^(?=\d)/, 'v') ?? t('버전 정보 없음')}</small>
        </div>
        {isConnected ? (
          <Badge tone="success">{t('연결됨')}</Badge>
        ) : (
          <Badge tone={BADGE_TONES[tone]}>{isAwaited ? t('확인 중') : label}</Badge>
        )}
      </header>
      <p>{t(PRIVACY_NOTES[tool.id])}</p>
      <ul className="ai-tool-finding">
        <Mark isPresent={tool.cliInstalled} present={t('CLI 확인')} missing={t('CLI 없음')} />
        <Mark isPresent={tool.appInstalled} present={t('앱 확인')} missing={t('앱 없음')} />
        <Mark
          isPresent={tool.authenticated}
          present={t('로그인 확인')}
          missing={t('로그인 필요')}
        />
      </ul>
      <p className="ai-tool-finding">{detail}</p>
      <footer>
        <Button
          ref={connectButton}
          nextFocus={disconnectButton}
          icon={isConnected ? Check : undefined}
          disabled={!tool.authenticated || isConnected || isLocked}
          onClick={onConnect}
        >
          {isConnected ? t('연결됨') : t('기본 에이전트로 연결')}
        </Button>
        {isConnected && (
          <DisconnectButton
            ref={disconnectButton}
            nextFocus={connectButton}
            kind="ghost"
            aria-label={t('{0} 연결 해제', { 0: tool.name })}
            isLocked={isLocked}
            onClick={onDisconnect}
          />
        )}
        {tool.canLaunch && (
          <Button icon={ExternalLink} busy={isOpening} busyText={t('여는 중')} onClick={openApp}>
            {t('앱 열기')}
          </Button>
        )}
      </footer>
    </article>
  )
}

/**
 * The remaining props are spread first, so the lock decides disabled and title even if a caller
 * passes them. The title explains the lock and is left out when there is none.
 */
export function DisconnectButton({
  isLocked,
  ...rest
}: ComponentProps<typeof Button> & { readonly isLocked: boolean }) {
  const t = useTranslator()
  return (
    <Button
      {...rest}
      disabled={isLocked}
      title={isLocked ? t('분석을 취소한 뒤 연결을 해제해 주세요.') : undefined}
    >
      {t('연결 해제')}
    </Button>
  )
}

interface MarkProps {
  readonly isPresent: boolean
  readonly present: string
  readonly missing: string
}

/**
 * The wording changes along with the icon, so the finding does not depend on the icon or its style
 * alone.
 */
function Mark({ isPresent, present, missing }: MarkProps) {
  return (
    <li className={isPresent ? 'is-present' : undefined}>
      {isPresent ? <CircleCheck /> : <CircleMinus />}
      {isPresent ? present : missing}
    </li>
  )
}
