import type { PointerEvent } from 'react'
import { withLineBreaks } from './lineBreaks.ts'

/**
 * For the pointer that moves over a field: a text that is cut becomes the tooltip. It is no `title` from
 * the start, which screen readers would say after the value.
 */
export function showWholeText({ currentTarget: field }: PointerEvent<HTMLInputElement>): void {
  field.title = field.scrollWidth > field.clientWidth ? withLineBreaks(field.value) : ''
}
