import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ContactInquiryBody } from '../../contract/api/site.ts'
import { wouldDrop } from '../../ui/core/dialogs/unsavedWork.ts'
import { loadSiteTexts } from '../language/siteTranslator.ts'
import { ContactForm } from './ContactForm.tsx'
import { InquiryModal } from './InquiryModal.tsx'

let sent: ContactInquiryBody[]
let answer: () => Response

beforeEach(() => {
  sent = []
  answer = () => Response.json({ delivered: true, message: '접수했습니다.' })
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    sent.push(JSON.parse(body))
    return answer()
  })
})
afterEach(cleanup)

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(new RegExp(`^${label}`))
const type = (values: Record<string, string>) => {
  for (const [label, value] of Object.entries(values))
    fireEvent.change(field(label), { target: { value } })
}
const submit = () => fireEvent.submit(document.querySelector('form') as HTMLFormElement)
const alertText = async () => (await screen.findByRole('alert')).textContent

const REFUSALS: [string, () => Response][] = [
  [
    '저장소가 가득 찼습니다.',
    () => Response.json({ delivered: false, message: '저장소가 가득 찼습니다.' }),
  ],
  ['너무 많습니다.', () => Response.json({ message: '너무 많습니다.' }, { status: 429 })],
]

describe('the contact form', () => {
  const FILLED = {
    이름: ' 안나 ',
    '회신받을 이메일': 'Anna@Example.com',
    '문의 내용': ' 안 됩니다. ',
  }

  it.each([
    ['이름', '  ', '이름을 입력해 주세요.'],
    ['회신받을 이메일', 'anna@example', '회신받을 이메일을 정확히 입력해 주세요.'],
    ['문의 내용', '\n', '문의 내용을 입력해 주세요.'],
  ])('leads to a wrong %s until that field changes', async (label, value, sentence) => {
    render(<ContactForm language="ko" />)
    type({ ...FILLED, [label]: value })
    submit()
    type({ '회사 또는 팀 이름': '상점' })
    expect(await alertText()).toBe(sentence)
    expect(screen.getByRole('textbox', { description: sentence })).toBe(document.activeElement)
    type({ [label]: 'x' })
    expect([screen.queryByRole('alert'), sent]).toEqual([null, []])
  })

  it('sends once, and is empty after the delivery', async () => {
    render(<ContactForm language="ko" />)
    const status = screen.getByRole('status')
    type({ ...FILLED, '문의 유형': 'error' })
    submit()
    submit()
    await screen.findByText('접수했습니다.')
    expect(sent).toEqual([
      {
        inquiryType: 'BILLING_ADD_ON',
        companyName: '개인 문의',
        contactName: '안나',
        email: 'anna@example.com',
        phone: '',
        teamSize: '',
        message: '[오류 문의]\n문의 유형: 오류 제보\n\n안 됩니다.',
      },
    ])
    expect([status.textContent, field('문의 내용').value]).toEqual(['접수했습니다.', ''])
    expect(document.activeElement).toBe(screen.getByRole('button'))
  })

  const TRY_AGAIN = 'We couldn’t send your message. Please try again shortly.'
  const TOO_LARGE = '보낸 내용이 너무 큽니다. 내용을 줄여 다시 시도해 주세요.'
  it.each([
    ...REFUSALS.map(([sentence, refusal]) => [sentence, refusal, TRY_AGAIN] as const),
    [
      TOO_LARGE,
      () => Response.json({ message: TOO_LARGE }, { status: 413 }),
      'Your message is too long. Please shorten it and try again.',
    ] as const,
  ])('keeps every word after "%s", and says so in English', async (_, refusal, english) => {
    answer = refusal
    await loadSiteTexts('en')
    render(<ContactForm language="en" />)
    type({ Name: 'Anna', Email: 'anna@example.com', Message: 'Hello' })
    submit()
    expect(await alertText()).toBe(english)
    expect(field('Message').value).toBe('Hello')
    expect(fireEvent(window, new Event('beforeunload', { cancelable: true }))).toBe(false)
    expect(sent[0]?.message).toBe('[Website inquiry]\nTopic: Using Quorvane\n\nHello')
  })
})

describe('the error report', () => {
  function open() {
    const onClose = vi.fn()
    render(
      <InquiryModal
        initialKind="error-report"
        availableKinds={['error-report']}
        initialValues={{ companyName: '상점', contactName: '안나', email: 'anna@example.com' }}
        presentation={{ contextNote: '', submitMessagePrefix: '\n메뉴: 설정\n계정: 안나 ' }}
        onClose={onClose}
      />,
    )
    return onClose
  }

  it.each(REFUSALS)(
    'stays in its form after "%s", until it is delivered',
    async (sentence, refusal) => {
      const delivery = answer
      answer = refusal
      open()
      type({ '문의 내용': '멈춥니다.' })
      submit()
      expect(await alertText()).toBe(sentence)
      answer = delivery
      submit()
      await screen.findByText('접수했습니다.')
      expect(sent[1]?.message).toBe('메뉴: 설정\n계정: 안나\n\n멈춥니다.')
      expect([field('문의 내용').value, field('담당자 이름').value]).toEqual(['', '안나'])
    },
  )

  it('closes only by its button once something is typed, and holds the window, but no menu', () => {
    const onClose = open()
    const mayUnload = () => fireEvent(window, new Event('beforeunload', { cancelable: true }))
    expect(mayUnload()).toBe(true)
    const dismiss = () => {
      fireEvent.keyDown(field('문의 내용'), { key: 'Escape' })
      fireEvent.mouseDown(screen.getByRole('dialog').parentElement as HTMLElement)
    }
    dismiss()
    expect(onClose).toHaveBeenCalledTimes(2)
    type({ '문의 내용': '멈춥니다.' })
    dismiss()
    expect(onClose).toHaveBeenCalledTimes(2)
    expect([mayUnload(), wouldDrop('screen')]).toEqual([false, false])
    act(() => screen.getByRole('button', { name: '문의 화면 닫기' }).click())
    expect(onClose).toHaveBeenCalledTimes(3)
  })
})

it('an inquiry of several kinds keeps what was typed when another is chosen', async () => {
  render(
    <InquiryModal
      initialKind="error-report"
      availableKinds={['enterprise', 'error-report']}
      onClose={() => {}}
    />,
  )
  const size = '예상 사용자 수 또는 도입 규모'
  expect(screen.queryByText(size)).toBeNull()
  type({ '문의 내용': '40명이 씁니다.' })
  fireEvent.click(screen.getByRole('button', { name: /^엔터프라이즈 도입 문의/ }))
  screen.getByText('도입 목적과 운영 환경')
  type({
    '회사 또는 팀 이름': '상점',
    '담당자 이름': '안나',
    '회신받을 이메일': 'anna@example.com',
    [size]: '40명',
  })
  submit()
  await screen.findByText('접수했습니다.')
  expect(sent).toMatchObject([
    { inquiryType: 'ENTERPRISE', teamSize: '40명', message: '40명이 씁니다.' },
  ])
})
