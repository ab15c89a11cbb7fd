import { CircleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { Field, inputClassName } from '../../../core/components/Field.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { GitErrorDescription, GitField } from './failures.ts'

interface GitInputProps {
  readonly field: GitField
  readonly failure: GitErrorDescription | null
  readonly label: string
  readonly placeholder: string
  readonly maxLength?: number
  readonly help?: string
  readonly value: string
  readonly disabled: boolean
  readonly onChange: (value: string) => void
  /** Buttons in the input's row. */
  readonly children?: ReactNode
}

/** An input that a failure can name. Its help stays beside the error, since it says how to mend it. */
export function GitInput({
  field,
  failure,
  label,
  help,
  onChange,
  children,
  ...input
}: GitInputProps) {
  const t = useTranslator()
  const isBlamed = failure?.field === field
  const errorId = `git-error-${field}`
  return (
    <Field label={label} hint={help} isInvalid={isBlamed}>
      {(control) => (
        <>
          <div className="git-input-row">
            <input
              type="text"
              {...input}
              {...control}
              aria-describedby={
                [isBlamed && errorId, control['aria-describedby']].filter(Boolean).join(' ') ||
                undefined
              }
              data-git-field={field}
              className={inputClassName()}
              spellCheck={false}
              onChange={(event) => onChange(event.currentTarget.value)}
            />
            {children}
          </div>
          {isBlamed && (
            <p id={errorId} className="git-field-error">
              <CircleAlert />
              {t(failure.detail)}
            </p>
          )}
        </>
      )}
    </Field>
  )
}
