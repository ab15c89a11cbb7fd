import { Fragment } from 'react'

/** An address, or prose with some, that breaks after slashes before it breaks within a word. */
export function UrlText({ text }: { readonly text: string }) {
  return <Parts parts={text.split(/(?<=[^\s/(<"'`]\/)(?=[^/\s])/)} />
}

/** A name or a value such as `accountAge`, `account_age` or an address, which breaks between its words. */
export function NameText({ name }: { readonly name: string }) {
  return <Parts parts={nameParts(name)} />
}

/** So long a word may not fit a line on a phone. */
const LONG_WORD = 18

interface TitleTextProps {
  readonly title: string
  /** A word of more letters may break. */
  readonly longWord?: number
}

/** A title, whose long names break between their words, and in which "GitHub" stays whole. */
export function TitleText({ title, longWord = LONG_WORD }: TitleTextProps) {
  const words = title.split(/(?<=\s)(?=\S)/)
  return (
    <Parts parts={words.flatMap((word) => (word.length > longWord ? nameParts(word) : word))} />
  )
}

export function nameParts(name: string): string[] {
  return name.split(/(?<=[_./-])(?=[A-Za-z{])|(?<=[a-z\d])(?=[A-Z])/)
}

function Parts({ parts }: { readonly parts: readonly string[] }) {
  if (parts.length === 1) return parts[0]
  return parts.map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a part is its place
    <Fragment key={index}>
      {part}
      {/* LibreOffice loses pasted text that follows a bare one. */}
      <span>
        <wbr />
      </span>
    </Fragment>
  ))
}
