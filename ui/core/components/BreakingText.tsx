import { Fragment } from 'react'

/** An address that breaks after its slashes, and elsewhere only when a part is too long. */
export function UrlText({ url }: { readonly url: string }) {
  return <Parts parts={url.split(/(?<=\/)/)} />
}

/** The name of a field or a value such as `accountAge` or `account_age`, which breaks between its words. */
export function NameText({ name }: { readonly name: string }) {
  return <Parts parts={name.split(/(?<=[_.-])(?=\w)|(?<=[a-z\d])(?=[A-Z])/)} />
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
