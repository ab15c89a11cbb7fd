import { type ReactNode, useEffect, useRef } from 'react'
import { Form } from '../../core/components/Form.tsx'
import type { Problem } from './problem.ts'
import './signIn.css'

/** What every form of the sign-in card is told. */
export interface AuthFormProps {
  readonly isSubmitting: boolean
  readonly problem: Problem | null
  readonly notice: string
}

/** Opens in its first empty field, and leads to the field that each new problem speaks of. */
export function AuthForm({
  problem,
  onSubmit,
  children,
}: {
  readonly problem: Problem | null
  readonly onSubmit: () => void
  readonly children: ReactNode
}) {
  const form = useRef<HTMLFormElement>(null)
  useEffect(() => {
    const fields = form.current?.querySelectorAll<HTMLInputElement>('input:enabled') ?? []
    ;[...fields].find(({ value }) => value === '')?.focus()
  }, [])
  useEffect(() => {
    if (!problem) return
    const message = form.current?.querySelector('[role="alert"]')
    const field = form.current?.querySelector<HTMLInputElement>('[aria-invalid="true"]')
    // Both in sight where they fit; else the reason. A key then leads back to the field.
    for (const part of [field, message]) part?.scrollIntoView?.({ block: 'nearest' })
    field?.focus({ preventScroll: true })
    // The next try replaces a refused code or password instead of growing on it.
    if (field?.type !== 'email') field?.select()
  }, [problem])
  return (
    <Form ref={form} className="auth-form" onSubmit={onSubmit}>
      {children}
    </Form>
  )
}
