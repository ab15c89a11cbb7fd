import { Fragment } from 'react'

/** An address that breaks after its slashes, and elsewhere only when a part is too long. */
export function UrlText({ url }: { readonly url: string }) {
  return url.split(/(?<=\/)/).map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a part is its place
    <Fragment key={index}>
      {part}
      <wbr />
    </Fragment>
  ))
}
