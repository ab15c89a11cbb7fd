import type { Id } from '../../../../contract/api/common.ts'
import {
  readStoredJson,
  readStoredText,
  storedLength,
  writeStoredText,
} from '../../../core/storage.ts'
import { normalizeEndpointRequests } from './normalize.ts'
import type { EndpointRequestRecord } from './records.ts'

/** The whole application has 5.2 million characters of storage, and the other screens need some. */
const LONGEST_LIST = 4_000_000
const MOST_IN_ALL = 4_900_000

/** The requests of one workspace in this computer's local storage. */
export function storedRequestsOf(workspaceId: Id) {
  const listKey = `lumidrift-endpoint-tests:${workspaceId}`
  const selectionKey = `lumidrift-endpoint-tests-active:${workspaceId}`
  let isUnreadable = false

  return {
    readList(): EndpointRequestRecord[] {
      const stored = readStoredJson(listKey)
      isUnreadable = !Array.isArray(stored)
      return normalizeEndpointRequests(stored)
    },
    /** Answers whether the list is saved. */
    writeList(requests: readonly EndpointRequestRecord[]): boolean {
      if (isUnreadable) isUnreadable = !putAside(listKey)
      const text = JSON.stringify(requests)
      return !isUnreadable && leavesRoom(listKey, text.length) && writeStoredText(listKey, text)
    },
    readSelection: () => readStoredText(selectionKey),
    writeSelection: (id: string | null) => void writeStoredText(selectionKey, id),
  }
}

/** Several workspaces may have long lists. One that gets no longer is always welcome. */
function leavesRoom(key: string, length: number): boolean {
  if (length > LONGEST_LIST) return false
  const present = readStoredText(key)?.length ?? 0
  return length <= present || storedLength() - present + length <= MOST_IN_ALL
}

/** Moves the text, since there may be no room for a copy. Somebody may still mend it by hand. */
function putAside(key: string): boolean {
  const text = readStoredText(key)
  if (!text) return true
  writeStoredText(key, null)
  if (writeStoredText(`${key}:unreadable:${Date.now()}`, text)) return true
  writeStoredText(key, text)
  return false
}
