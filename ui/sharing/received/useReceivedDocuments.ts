import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import type { ReceivedSharedDocument } from '../../../contract/api/shares.ts'
import {
  listReceivedSharedDocuments,
  markReceivedSharedDocumentSeen,
} from '../../core/api/receivedShares.ts'
import { shareTimeMillis } from '../../core/display/shareStatus.ts'
import { useRecentlyAddedKeys } from '../../core/display/useRecentlyAddedKeys.ts'
import { useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import type { Loaded } from '../../core/state/useLoaded.ts'
import {
  buildReceivedTree,
  type ReceivedDocument,
  receivedDocumentKey,
  toReceivedDocument,
} from '../../editors/published/receivedCategories.ts'
import { useCachedList } from '../useCachedList.ts'

export type ReceivedList = Loaded<readonly ReceivedSharedDocument[]>

const HIGHLIGHT_MS = 1000

export function useReceivedDocuments(workspaceId: Id) {
  const list = useCachedList<ReceivedSharedDocument>(String(workspaceId), (options) =>
    listReceivedSharedDocuments(workspaceId, options),
  )
  // Their categories are read live: an address may have changed without any new version.
  const [newsCount, setNewsCount] = useState(0)
  useWorkspaceNews('received', () => {
    setNewsCount((count) => count + 1)
    list.reload()
  })

  const records = list.value
  const { tree, keys, versions } = useMemo(
    () => ({
      tree: buildReceivedTree(records.map(toReceivedDocument)),
      keys: records.map((record) => receivedDocumentKey(record.publishedDocumentId)),
      /** The same until a document comes, goes or is published anew. */
      versions: String(records.map((record) => record.sourceVersionId).sort()),
    }),
    [records],
  )
  const recentlyAddedKeys = useRecentlyAddedKeys(keys, HIGHLIGHT_MS, list.isLoaded)
  return { list, tree, edition: `${newsCount} ${versions}`, recentlyAddedKeys }
}

/** Marks the open document as seen once the text of its listed version is on screen. */
export function useSeenMark(
  workspaceId: Id,
  list: ReceivedList,
  item: ReceivedDocument | null,
  shown: PublishedDocumentDetail | null,
  onRead: (publishedDocumentId: Id) => void,
): void {
  const isRead = item !== null && item.sourceVersionId === shown?.sourceVersionId
  const publication = isRead ? publicationOf(item) : null

  const mark = useEffectEvent(() => {
    if (!item) return
    onRead(item.id)
    if (!item.hasUnseenUpdate) return
    markReceivedSharedDocumentSeen(workspaceId, item.id).then(
      () =>
        list.change((records) =>
          records.map((record) => (publicationOf(record) === publication ? seen(record) : record)),
        ),
      // It stays unseen, and is marked when it is opened again.
      () => {},
    )
  })
  useEffect(() => {
    if (publication !== null) mark()
  }, [publication])
}

function publicationOf(record: ReceivedSharedDocument): string {
  return `${record.publishedDocumentId} ${record.publishedAt}`
}

/** The clock of this computer may be behind that of the server. */
function seen(record: ReceivedSharedDocument): ReceivedSharedDocument {
  const time = Math.max(Date.now(), shareTimeMillis(record.publishedAt))
  return { ...record, latestSharedAt: new Date(time).toISOString() }
}
