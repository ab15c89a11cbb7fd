import type { Id } from '../../../../contract/api/common.ts'
import { desktopBridge } from '../../../core/desktop.ts'
import { isSecretName } from '../../../core/screens/secretNames.ts'
import type { EndpointHeaderRow, EndpointRequestRecord } from './records.ts'

type Requests = readonly EndpointRequestRecord[]

/** Values that could not be sealed, by user and workspace, then by row. They go with the window. */
const unsealedByOwner = new Map<string, ReadonlyMap<string, string>>()

/**
 * Keeps the values of rows with a secret name out of storage, but for their sealed form. The host
 * seals while the user types, so that a write never has to wait for it.
 */
export function createSecretKeeper(userId: Id, workspaceId: Id) {
  const owner = `${userId}:${workspaceId}`
  /** By value. Null while the host works on it, and where it can't. */
  const sealedTexts = new Map<string, string | null>()
  return { open, seal, toStored }

  /** Stored requests with the values of this user; those of others stay sealed. */
  async function open(stored: Requests): Promise<Requests> {
    const opened = new Map<string | undefined, string>()
    const ownTexts = stored
      .flatMap(rowsOf)
      .flatMap(({ sealed }) => (sealed?.userId === userId ? [sealed.text] : []))
    await Promise.all(
      ownTexts.map(async (text) => {
        const value = await askHost('openSealedText', text)
        if (value === null) return
        opened.set(text, value)
        sealedTexts.set(value, text)
      }),
    )
    return mapRows(stored, (row, place) => {
      const value = unsealedByOwner.get(owner)?.get(place) ?? opened.get(row.sealed?.text)
      return value === undefined ? row : { ...row, value, sealed: undefined }
    })
  }

  /** Answers whether something has got its sealed form. */
  async function seal(requests: Requests): Promise<boolean> {
    const secretRows = requests.flatMap(rowsOf).filter(({ key }) => isSecretName(key))
    const values = new Set(secretRows.map(({ value }) => value).filter(Boolean))
    const fresh = [...values].filter((value) => !sealedTexts.has(value))
    for (const value of sealedTexts.keys()) if (!values.has(value)) sealedTexts.delete(value)
    await Promise.all(
      fresh.map(async (value) => {
        sealedTexts.set(value, null)
        sealedTexts.set(value, await askHost('sealText', value))
      }),
    )
    return fresh.some((value) => sealedTexts.get(value))
  }

  function toStored(requests: Requests): Requests {
    const unsealed = new Map<string, string>()
    unsealedByOwner.set(owner, unsealed)
    return mapRows(requests, (row, place) => {
      // Under another name, a colleague's secret would be stored in the clear once they open it.
      if (!isSecretName(row.key)) return { ...row, sealed: undefined }
      if (row.value === '') return row
      const text = sealedTexts.get(row.value)
      if (!text) unsealed.set(place, row.value)
      return { ...row, value: '', sealed: text ? { userId, text } : undefined }
    })
  }
}

async function askHost(call: 'sealText' | 'openSealedText', text: string): Promise<string | null> {
  try {
    return (await desktopBridge()?.[call](text)) ?? null
  } catch {
    return null
  }
}

function rowsOf({ queryParams, headers }: EndpointRequestRecord): EndpointHeaderRow[] {
  return [...queryParams, ...headers]
}

function mapRows(
  requests: Requests,
  change: <Row extends EndpointHeaderRow>(row: Row, place: string) => Row,
): Requests {
  return requests.map((request) => ({
    ...request,
    queryParams: request.queryParams.map((row) => change(row, `${request.id}?${row.id}`)),
    headers: request.headers.map((row) => change(row, `${request.id}:${row.id}`)),
  }))
}
