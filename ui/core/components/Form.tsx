import type { ComponentProps } from 'react'
import { isComposing } from '../keyboard/isComposing.ts'

interface FormProps extends Omit<ComponentProps<'form'>, 'onSubmit'> {
  readonly onSubmit: () => void
}

/** A form that stays on its page, and that Enter does not submit while it only ends a composition. */
export function Form({ onSubmit, ...rest }: FormProps) {
  return (
    <form
      noValidate
      {...rest}
      onSubmit={(event) => {
        event.preventDefault()
        // A form in a portal would otherwise also submit the one around the portal's owner.
        event.stopPropagation()
        onSubmit()
      }}
      onKeyDown={(event) => {
        if (event.key === 'Enter' && isComposing(event)) event.preventDefault()
      }}
    />
  )
}
