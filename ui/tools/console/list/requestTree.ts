import { groupBy } from '../../../../contract/groupBy.ts'
import { toEpochMillis } from '../../../core/display/dates.ts'
import { compareInKorean } from '../../../core/display/koreanOrder.ts'
import { translate } from '../../../core/language/translate.ts'
import { buildEndpointRequestUrl } from '../address/address.ts'
import { type EndpointRequestRecord, isFromDocument } from '../requests/records.ts'

type Requests = readonly EndpointRequestRecord[]

/** Requests from documents lie under their categories, those made by hand under their host. */
export interface EndpointRequestTree {
  readonly categories: readonly RequestGroup[]
  readonly uncategorized: Requests
  readonly hosts: readonly RequestGroup[]
}

export interface RequestGroup {
  readonly key: string
  readonly label: string
  readonly groups: readonly RequestGroup[]
  /** Its own, the newest first. */
  readonly requests: Requests
  /** Those of its groups, too. */
  readonly allRequests: Requests
}

export function buildEndpointRequestTree(requests: Requests): EndpointRequestTree {
  const timeOf = ({ updatedAt }: EndpointRequestRecord) => toEpochMillis(updatedAt) ?? 0
  const newestFirst = requests.toSorted((a, b) => timeOf(b) - timeOf(a))
  const linked = newestFirst.filter(isFromDocument)
  const manual = newestFirst.filter((request) => !isFromDocument(request))
  return {
    categories: groupsOf(linked, ['linked-category'], ({ categoryPath }) => categoryPath),
    uncategorized: linked.filter(({ categoryPath }) => categoryPath.length === 0),
    hosts: groupsOf(manual, ['manual-requests'], (request) => [requestHostLabel(request)]),
  }
}

/** What is open after the tree or the selection has changed: all while filtering, else the way to it. */
export function openGroupKeys(
  tree: EndpointRequestTree,
  wereOpen: ReadonlySet<string>,
  selectedId: string | null,
  isFiltering: boolean,
): ReadonlySet<string> {
  const withInner = (group: RequestGroup): RequestGroup[] => [
    group,
    ...group.groups.flatMap(withInner),
  ]
  const isOpen = ({ key, allRequests }: RequestGroup) =>
    isFiltering || wereOpen.has(key) || allRequests.some(({ id }) => id === selectedId)
  const groups = [...tree.categories, ...tree.hosts].flatMap(withInner)
  return new Set(groups.filter(isOpen).map(({ key }) => key))
}

function groupsOf(
  requests: Requests,
  above: readonly string[],
  pathOf: (request: EndpointRequestRecord) => readonly string[],
): RequestGroup[] {
  const depth = above.length - 1
  const byName = groupBy(requests, (request) => pathOf(request)[depth] ?? '')
  byName.delete('')
  return Array.from(byName, ([label, allRequests]) => ({
    // No separator would do: a name may hold any.
    key: JSON.stringify([...above, label]),
    label,
    groups: groupsOf(allRequests, [...above, label], pathOf),
    requests: allRequests.filter((request) => pathOf(request).length === depth + 1),
    allRequests,
  })).sort((a, b) => compareInKorean(a.label, b.label))
}

function requestHostLabel(request: EndpointRequestRecord): string {
  return (
    URL.parse(request.baseUrl)?.host ||
    URL.parse(buildEndpointRequestUrl(request))?.host ||
    translate('호스트 미정')
  )
}
