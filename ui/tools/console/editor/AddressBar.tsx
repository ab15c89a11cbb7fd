import { FlaskConical } from 'lucide-react'
import { type CSSProperties, type ReactNode, type Ref, useRef, useState } from 'react'
import { Banner } from '../../../core/components/Banner.tsx'
import { Button, ButtonLabel } from '../../../core/components/Button.tsx'
import { Form } from '../../../core/components/Form.tsx'
import { SelectField } from '../../../core/components/SelectField.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { TextField } from '../../../core/components/TextField.tsx'
import { methodColorVar } from '../../../core/display/httpMethod.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { CONTROL_NAMES } from '../../../core/menus/controlNames.ts'
import { PLACEHOLDER_BASE_URL } from '../../../model/request/requestUrl.ts'
import {
  addressFault,
  buildDisplayUrl,
  buildEndpointRequestUrl,
  type RequestAddress,
} from '../address/address.ts'
import { applyTypedUrl, isSameAddress, typedUrlFault } from '../address/typedAddress.ts'
import {
  ENDPOINT_TEST_METHODS,
  type EndpointRequestRecord,
  type RequestEdit,
} from '../requests/records.ts'
import './AddressBar.css'

interface AddressBarProps {
  readonly request: EndpointRequestRecord
  readonly change: (edit: RequestEdit) => void
  readonly field: Ref<HTMLInputElement>
  readonly isRunning: boolean
  /** Whether all but the address is in order. */
  readonly canSend: boolean
  readonly onSend: () => void
  /** Alerts, shown after the one about the address. */
  readonly children: ReactNode
}

const METHOD_OPTIONS = ENDPOINT_TEST_METHODS.map((value) => ({
  value,
  label: value,
  color: methodColorVar(value),
}))

export function AddressBar({
  request,
  change,
  field,
  isRunning,
  canSend,
  onSend,
  children,
}: AddressBarProps) {
  const t = useTranslator()
  const { text, fault, type, settle, leave } = useTypedAddress(request, change)
  const isReady = fault === null && canSend
  const [sendText, runningText] = [t(CONTROL_NAMES.sendTestRequest), t('실행 중')]
  return (
    <div className="app-test-address">
      <Form
        style={{ '--method-color': methodColorVar(request.method) } as CSSProperties}
        onSubmit={() => {
          if (!isReady || isRunning) return
          settle()
          onSend()
        }}
      >
        <SelectField
          hideLabel
          label={t('HTTP 메서드')}
          options={METHOD_OPTIONS}
          value={request.method}
          onChange={(method) => change(() => ({ method }))}
        />
        <TextField
          ref={field}
          hideLabel
          label={t('요청 URL')}
          placeholder={`${PLACEHOLDER_BASE_URL}/orders/ORD-20260329-0001`}
          autoComplete="off"
          spellCheck={false}
          isInvalid={fault !== null && text.trim() !== ''}
          value={text}
          onChange={type}
          onBlur={leave}
        />
        <Button type="submit" kind="primary" size="md" busy={isRunning} disabled={!isReady}>
          {isRunning ? <Spinner /> : <FlaskConical />}
          <ButtonLabel other={isRunning ? sendText : runningText}>
            {isRunning ? runningText : sendText}
          </ButtonLabel>
        </Button>
      </Form>
      {fault !== null && <Banner tone="warning">{t(fault)}</Banner>}
      {children}
    </div>
  )
}

/** With the focus the field keeps what was typed; without, it shows the address of the request. */
function useTypedAddress(request: EndpointRequestRecord, change: (edit: RequestEdit) => void) {
  const [typed, setTyped] = useState<{ text: string; isApplied: boolean } | null>(null)
  /** Every key is applied to this, so that a half-typed address takes nothing away for good. */
  const beforeTyping = useRef<RequestAddress>(null)
  const settle = () => {
    beforeTyping.current = null
  }
  return {
    text: typed?.text ?? buildDisplayUrl(request),
    fault:
      typed?.isApplied === false
        ? typedUrlFault(typed.text)
        : addressFault(buildEndpointRequestUrl(request)),
    type(text: string) {
      const { baseUrl, pathTemplate, pathParams, queryParams } = request
      beforeTyping.current ??= { baseUrl, pathTemplate, pathParams, queryParams }
      const applied = applyTypedUrl(beforeTyping.current, text)
      setTyped({ text, isApplied: applied !== null })
      // The first letters of what is no address may have passed for one.
      const address = applied ?? beforeTyping.current
      if (!isSameAddress(address, request)) change(() => address)
    },
    /** What is typed next begins with the address as it is now. */
    settle,
    leave({ currentTarget }: { readonly currentTarget: Element }) {
      // Only the window has lost the focus: somebody copies the rest from elsewhere.
      if (document.activeElement === currentTarget) return
      settle()
      if (typed?.isApplied) setTyped(null)
    },
  }
}
