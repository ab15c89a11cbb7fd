/*
 * Shows a public link that has just been made, with its protection and expiry, and offers to open
 * or copy it. The component keeps no state: the link comes in as a prop, and the outcome of
 * copying goes out through `onMessage`.
 */
import { Copy, ExternalLink, Globe } from 'lucide-react'
import type { PublicLinkCreateResult } from '../../../../contract/api/links.ts'
import { Badge } from '../../../core/components/Badge.tsx'
import { Button } from '../../../core/components/Button.tsx'
import { copyToClipboard } from '../../../core/display/clipboard.ts'
import { formatSeoulDateTime } from '../../../core/display/dates.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { failed, type Message, muted } from '../../../core/message.ts'

export interface CreatedPublicLink {
  /**
   * The address that is shown, opened and copied. The response beside it supplies only the facts
   * about password and expiry.
   */
  readonly url: string
  readonly response: PublicLinkCreateResult
}

interface CreatedLinkProps {
  readonly link: CreatedPublicLink
  readonly onMessage: (message: Message) => void
}

/** Takes the focus at once, or a second Enter would make a second link. Another link is another `key`. */
export function CreatedLink({ link: { url, response }, onMessage }: CreatedLinkProps) {
  const t = useTranslator()
  // Success and failure are both handled in one `then`, so a refused clipboard ends as a message
  // that sends the user to the visible URL, and the button can drop the promise with `void`.
  const copy = () =>
    copyToClipboard(url).then(
      () => onMessage(muted('외부 공개 링크를 클립보드에 복사했습니다.')),
      () => onMessage(failed('클립보드 복사에 실패했습니다. URL을 직접 복사해 주세요.')),
    )
  // Without an `expiresAt`, the badge says that the link does not expire.
  const { passwordProtected, expiresAt } = response
  return (
    <section className="share-link-result">
      <header>
        <Globe />
        <h3>{t('생성된 외부 공개 링크')}</h3>
      </header>
      <code>{url}</code>
      <footer>
        <div className="share-link-facts">
          <Badge>{passwordProtected ? t('비밀번호 보호') : t('비밀번호 없음')}</Badge>
          <Badge>
            {expiresAt ? t('만료 {0}', { 0: formatSeoulDateTime(expiresAt) }) : t('만료 없음')}
          </Badge>
        </div>
        <div className="share-link-buttons">
          <Button
            icon={ExternalLink}
            onClick={() => window.open(url, '_blank', 'noopener,noreferrer')}
          >
            {t('새 탭에서 열기')}
          </Button>
          <Button kind="primary" icon={Copy} autoFocus onClick={() => void copy()}>
            {t('URL 복사')}
          </Button>
        </div>
      </footer>
    </section>
  )
}
