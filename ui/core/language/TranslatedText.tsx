import { Fragment, type ReactNode } from 'react'
import { fillPlaceholders, type PlaceholderValues } from './placeholders.ts'
import { translateUnfilled } from './translate.ts'
import { useAppLanguage } from './useAppLanguage.ts'

interface TranslatedTextProps {
  /** The Korean source, a whole sentence with its placeholders. */
  readonly text: string
  readonly elements: Readonly<Record<string, ReactNode>>
  /** Plain values. A number that an element shows belongs here as well: it chooses the plural. */
  readonly values?: PlaceholderValues
}

/** A sentence with elements in its places, wherever the language puts them. */
export function TranslatedText({ text, elements, values = {} }: TranslatedTextProps) {
  useAppLanguage()
  return translateUnfilled(text, values)
    .split(/(\{\w+\})/)
    .map((part, index) => {
      const name = part.slice(1, -1)
      const isElement = index % 2 === 1 && Object.hasOwn(elements, name)
      return (
        // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a sentence never move
        <Fragment key={index}>
          {isElement ? elements[name] : fillPlaceholders(part, values)}
        </Fragment>
      )
    })
}
