// The tags that people write in descriptions. `note`, `important` and `fullname` are Amazon's.

export const BLOCK_TAGS = names(`
  address article aside blockquote caption center dd details div dl dt fieldset figcaption figure footer fullname
  h1 h2 h3 h4 h5 h6 header hr important li main nav note ol p pre section summary table tbody td tfoot th thead tr ul`)

const OTHER_TAGS = names(`
  a abbr b big br cite code col colgroup del dfn em font i img ins kbd label mark q s samp script small span strike
  strong style sub sup tt u var wbr`)

const OFTEN_WITHOUT_END = names('br col dd dt hr img li p td th tr wbr')

export const isTag = (name: string) => BLOCK_TAGS.has(name) || OTHER_TAGS.has(name)

export const mayLackEnd = (name: string) => OFTEN_WITHOUT_END.has(name)

function names(list: string): ReadonlySet<string> {
  return new Set(list.trim().split(/\s+/))
}
