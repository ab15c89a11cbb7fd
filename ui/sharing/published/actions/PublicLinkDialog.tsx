import { Globe } from 'lucide-react'
import { useRef, useState } from 'react'
import { createPublicShareLink } from '../../../core/api/outgoingShares.ts'
import { Button } from '../../../core/components/Button.tsx'
import { StatusLine } from '../../../core/components/StatusLine.tsx'
import { TextField } from '../../../core/components/TextField.tsx'
import { Dialog } from '../../../core/dialogs/Dialog.tsx'
import { errorText } from '../../../core/errorText.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../../core/message.ts'
import { randomId } from '../../../core/randomId.ts'
import { useScreenContext } from '../../../core/screens/screenContext.ts'
import { buildPublicShareUrl } from '../../../core/settings/publicShareUrl.ts'
import { CreatedLink, type CreatedPublicLink } from './CreatedLink.tsx'
import { LinkPreview } from './LinkPreview.tsx'
import type { ShareSubject } from './shareSubject.ts'

interface PublicLinkDialogProps {
  readonly subject: ShareSubject
  readonly customDomain: string | null
  readonly onOutcome: (message: Message) => void
  readonly onClose: () => void
}

/** No form: Enter would make a public link, and no screen can withdraw one. */
export function PublicLinkDialog({
  subject,
  customDomain,
  onOutcome,
  onClose,
}: PublicLinkDialogProps) {
  const t = useTranslator()
  const { workspace } = useScreenContext()
  const [password, setPassword] = useState('')
  const expiry = useExpiryField()
  const [isCreating, setCreating] = useState(false)
  const [message, setMessage] = useState(NO_MESSAGE)
  const [created, setCreated] = useState<CreatedPublicLink | null>(null)
  const [requestKey, setRequestKey] = useState(randomId)

  const { sourceType: targetType, name, categoryPath, publishedDocumentIds } = subject
  const label = t(targetType === 'CATEGORY' ? '"{0}" 카테고리 공개 링크' : '"{0}" 문서 공개 링크', {
    0: name,
  })
  const terms = { password: password.trim() || null, expiresAt: expiry.value || null }

  const create = async () => {
    setMessage(NO_MESSAGE)
    if (!expiry.check()) return expiry.ref.current?.focus()
    setCreating(true)
    onOutcome(NO_MESSAGE)
    try {
      const request = { targetType, publishedDocumentIds, label, ...terms, requestKey }
      const response = await createPublicShareLink(workspace.id, request)
      const { token } = response
      const url = buildPublicShareUrl({
        token,
        categoryPath,
        leadDocumentTitle: name,
        label,
        customDomain,
      })
      setCreated({ url, response })
      setRequestKey(randomId())
      setMessage(muted('외부 공개 링크를 생성했습니다.'))
    } catch (failure) {
      const outcome = failed(errorText(failure, '외부 공개 링크를 생성하지 못했습니다.'))
      setMessage(outcome)
      onOutcome(outcome)
    } finally {
      setCreating(false)
    }
  }

  return (
    <Dialog
      eyebrow={t('외부 공개 링크 생성')}
      title={label}
      description={t(
        '현재 선택한 문서를 기준으로 외부 공개 링크를 만듭니다. 이후 같은 문서를 새로 배포하면 이 링크에서도 최신 배포 버전이 계속 반영됩니다. 현재 {0}건이 연결됩니다.',
        { 0: publishedDocumentIds.length },
      )}
      closeLabel={t('외부 공개 링크 모달 닫기')}
      needsAnswer
      isBusy={isCreating}
      onClose={onClose}
      footer={
        <>
          <StatusLine tone={message.tone} className="share-dialog-status">
            {t(message.text)}
          </StatusLine>
          <Button size="md" disabled={isCreating} onClick={onClose}>
            {t('닫기')}
          </Button>
          <Button
            size="md"
            kind={created ? 'default' : 'primary'}
            icon={Globe}
            busy={isCreating}
            busyText={t('생성 중...')}
            onClick={() => void create()}
          >
            {t('외부 공개 링크 만들기')}
          </Button>
        </>
      }
    >
      <div>
        <div className="share-dialog-stack">
          <div className="app-field-row">
            <TextField
              type="password"
              autoComplete="new-password"
              label={t('비밀번호')}
              placeholder={t('비워두면 비밀번호 없이 공개')}
              hint={t('선택 입력입니다. 비워두면 누구나 URL만으로 열 수 있습니다.')}
              readOnly={isCreating}
              value={password}
              onChange={setPassword}
            />
            <TextField
              ref={expiry.ref}
              type="datetime-local"
              max={LAST_TIME_WITH_FOUR_DIGIT_YEAR}
              label={t('공개 만료일시')}
              hint={t('비워두면 만료 없이 유지됩니다.')}
              error={expiry.isIncomplete ? t('날짜와 시간을 모두 입력해 주세요.') : null}
              readOnly={isCreating}
              value={expiry.value}
              onChange={expiry.change}
              onBlur={expiry.check}
            />
          </div>
          <LinkPreview subject={subject} workspaceName={workspace.name} {...terms} />
        </div>
        {created && <CreatedLink key={created.url} link={created} onMessage={setMessage} />}
      </div>
    </Dialog>
  )
}

/** Without it the field takes six digits before it moves on to the month. */
const LAST_TIME_WITH_FOUR_DIGIT_YEAR = '9999-12-31T23:59'

/** A date without a time gives an empty text and no event, which would read as "never expires". */
function useExpiryField() {
  const ref = useRef<HTMLInputElement>(null)
  const [value, setValue] = useState('')
  const [isIncomplete, setIncomplete] = useState(false)
  const change = (next: string) => {
    setValue(next)
    setIncomplete(false)
  }
  const check = () => {
    const isBad = ref.current?.validity.badInput ?? false
    setIncomplete(isBad)
    return !isBad
  }
  return { ref, value, isIncomplete, change, check }
}
