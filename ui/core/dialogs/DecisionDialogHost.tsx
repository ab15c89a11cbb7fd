import { useId, useRef, useState, useSyncExternalStore } from 'react'
import { createPortal } from 'react-dom'
import { Button } from '../components/Button.tsx'
import { SelectField } from '../components/SelectField.tsx'
import { TextAreaField, TextField } from '../components/TextField.tsx'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import {
  type DecisionRequest,
  getCurrentDecision,
  type PromptRequest,
  resolveDecision,
  subscribeDecisions,
} from './decisionQueue.ts'
import { isDestructiveQuestion, pickDecisionVerb } from './decisionWording.ts'
import { DialogBody, DialogFields, DialogFooter, DialogHeader } from './dialogParts.tsx'
import { ModalPanel } from './ModalPanel.tsx'
import { pageStyleScope } from './pageStyleScope.ts'
import { type MotionState, useExitPresence } from './useExitPresence.ts'
import './DecisionDialogHost.css'

/** Shows the queued confirmations, prompts and alerts, one at a time. Mounted once, at start-up. */
export function DecisionDialogHost() {
  const current = useSyncExternalStore(subscribeDecisions, getCurrentDecision)
  const [shown, setShown] = useState(current)
  if (current && current !== shown) setShown(current)
  const { isPresent, state } = useExitPresence(current !== null)

  if (!isPresent || !shown) return null
  return createPortal(
    <DecisionDialog key={shown.id} request={shown} state={state} />,
    document.body,
  )
}

interface DecisionDialogProps {
  readonly request: DecisionRequest
  readonly state: MotionState
}

function DecisionDialog({ request, state }: DecisionDialogProps) {
  useAppLanguage()
  const id = useId()
  const primary = useRef<HTMLButtonElement>(null)
  const [value, setValue] = useState(() => initialValue(request))
  const { title, description, verb, isDestructive } = describe(request)

  const answer = request.kind === 'prompt' ? undefined : primary
  const cancel = () => resolveDecision(request.id, request.kind === 'confirm' ? false : null)
  const accept = () => resolveDecision(request.id, request.kind === 'prompt' ? value : true)

  return (
    <ModalPanel
      role={request.kind === 'confirm' ? 'alertdialog' : 'dialog'}
      titleId={`${id}-title`}
      descriptionId={description ? `${id}-text` : undefined}
      width="decision"
      state={state}
      onDismiss={cancel}
      initialFocus={answer}
      backdropClassName={`app-decision ${pageStyleScope()}`}
    >
      <DialogFields onSubmit={accept}>
        <DialogHeader id={id} title={title} description={description} />
        {request.kind === 'prompt' && (
          <DialogBody>
            <PromptField request={request} value={value} onChange={setValue} />
          </DialogBody>
        )}
        <DialogFooter>
          {request.kind !== 'alert' && (
            <Button size="md" onClick={cancel}>
              {translate('취소')}
            </Button>
          )}
          <Button ref={primary} type="submit" size="md" kind={isDestructive ? 'danger' : 'primary'}>
            {verb}
          </Button>
        </DialogFooter>
      </DialogFields>
    </ModalPanel>
  )
}

interface PromptFieldProps {
  readonly request: PromptRequest
  readonly value: string
  readonly onChange: (value: string) => void
}

function PromptField({ request, value, onChange }: PromptFieldProps) {
  useAppLanguage()
  const { choices, readOnly } = request
  if (choices) {
    const label = translate('선택 항목')
    return <SelectField hideLabel {...{ label, value, onChange }} options={choices} />
  }
  if (readOnly) {
    return (
      <TextAreaField
        label={translate('복사할 내용')}
        hideLabel
        readOnly
        rows={3}
        value={value}
        onFocus={(event) => event.currentTarget.select()}
      />
    )
  }
  return <TextField label={translate('입력 내용')} hideLabel value={value} onChange={onChange} />
}

function initialValue(request: DecisionRequest): string {
  if (request.kind !== 'prompt') return ''
  return request.defaultValue || request.choices?.[0]?.value || ''
}

function describe(request: DecisionRequest) {
  const message = translate(request.message).trim()
  if (request.kind === 'confirm') {
    const verb = pickDecisionVerb(request.message)
    const action = verb === translate('확인') ? translate('작업::verb') : verb
    const isDestructive = isDestructiveQuestion(request.message)
    return {
      title: translate('{0} 확인', { 0: action }),
      description: message,
      verb,
      isDestructive,
    }
  }
  const [title = '', ...rest] = message.split('\n')
  return {
    title: title.trim() || translate('확인'),
    description: rest.join('\n').trim(),
    verb: describeAnswer(request),
    isDestructive: false,
  }
}

function describeAnswer(request: DecisionRequest): string {
  if (request.kind !== 'prompt') return translate('확인::answer')
  return request.readOnly ? translate('닫기') : translate('선택::answer')
}
