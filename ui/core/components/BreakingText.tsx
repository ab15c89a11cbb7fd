import { Fragment } from 'react'

/** An address, or prose with some, that breaks after slashes before it breaks within a word. */
export function UrlText({ text }: { readonly text: string }) {
  return <Parts parts={text.split(/(?<=[^\s/(<"'`]\/)(?=[^/\s])/)} />
}

/** A name or a value such as `accountAge`, `account_age` or an address, which breaks between its words. */
export function NameText({ name }: { readonly name: string }) {
  return <Parts parts={nameParts(name)} />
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
      <wbr />
    </Fragment>
  ))
}
