import type { Id } from '../../../../contract/api/common.ts'
import { holdsSecretMember, isSecretName } from '../../../../contract/api/secretNames.ts'
import { desktopBridge } from '../../../core/desktop.ts'
import { holdsLogin } from '../address/address.ts'
import type { EndpointHeaderRow, EndpointRequestRecord, SealedValue } from './records.ts'

type Requests = readonly EndpointRequestRecord[]

/** The value of a row, or a whole body. */
interface KeptText {
  readonly value: string
  readonly sealed?: SealedValue
}

/** Texts whose newest form is not in storage, by user and workspace, then by place. They go with the window. */
const unsealedByOwner = new Map<string, ReadonlyMap<string, string>>()

/**
 * Keeps secrets out of storage, but for their sealed form: values of rows with a secret name, and
 * bodies that hold such a member. The host seals them beforehand, since a write can't wait for it.
 */
export function createSecretKeeper(userId: Id, workspaceId: Id) {
  const owner = `${userId}:${workspaceId}`
  /** By text. Null where the host can't seal it, undefined while it works on it. */
  const sealedTexts = new Map<string, string | null | undefined>()
  /** What the last write has stored, by place. */
  let written: ReadonlyMap<string, KeptText> = new Map()
  return { open, sealRows, sealAll, toStored }

  /** Stored requests with the texts of this user; those of others stay sealed. */
  async function open(stored: Requests): Promise<Requests> {
    const opened = new Map<string | undefined, string>()
    const ownTexts = stored
      .flatMap((request) => [...rowsOf(request), { sealed: request.sealedBody }])
      .flatMap(({ sealed }) => (sealed?.userId === userId ? [sealed.text] : []))
    await Promise.all(
      ownTexts.map(async (text) => {
        const value = await askHost('openSealedText', text)
        if (value === null) return
        opened.set(text, value)
        sealedTexts.set(value, text)
      }),
    )
    return mapTexts(stored, (text, place) => {
      const value = unsealedByOwner.get(owner)?.get(place) ?? opened.get(text.sealed?.text)
      return value === undefined ? text : { value }
    })
  }

  /** At every key. Answers whether something has got its sealed form. */
  function sealRows(requests: Requests): Promise<boolean> {
    return seal(secretRowValues(requests))
  }

  /** When typing pauses: bodies are long. Names the requests of which something can't be sealed, too. */
  async function sealAll(requests: Requests) {
    const secretsOf = requests.map((request) => {
      const values = secretRowValues([request])
      return {
        id: request.id,
        texts: holdsSecretMember(request.body) ? values.add(request.body) : values,
      }
    })
    const texts = new Set(secretsOf.flatMap((one) => [...one.texts]))
    for (const text of sealedTexts.keys()) if (!texts.has(text)) sealedTexts.delete(text)
    const hasSealed = await seal(texts)
    const losing = secretsOf.filter((one) =>
      [...one.texts].some((text) => sealedTexts.get(text) === null),
    )
    return { hasSealed, losingSecrets: losing.map(({ id }) => id) }
  }

  async function seal(texts: Iterable<string>): Promise<boolean> {
    const fresh = [...texts].filter((text) => !sealedTexts.has(text))
    await Promise.all(
      fresh.map(async (text) => {
        sealedTexts.set(text, undefined)
        sealedTexts.set(text, await askHost('sealText', text))
      }),
    )
    return fresh.some((text) => sealedTexts.get(text))
  }

  function toStored(requests: Requests): Requests {
    const [unsealed, nowWritten] = [new Map<string, string>(), new Map<string, KeptText>()]
    const storedForm = ({ value, sealed }: KeptText, place: string, isSecret: boolean) => {
      // Under another name, a colleague's secret would be stored in the clear once they open it.
      if (!isSecret) return { value }
      if (value === '') return { value, sealed }
      const text = sealedTexts.get(value)
      if (text) return { value: '', sealed: { userId, text } }
      unsealed.set(place, value)
      // Until the host has sealed what was typed last, the text from before is better than none.
      return (text === undefined && written.get(place)) || { value: '' }
    }
    const stored = mapTexts(requests.map(withoutLogin), (text, place, isSecret) => {
      const kept = storedForm(text, place, isSecret)
      nowWritten.set(place, kept)
      return kept
    })
    unsealedByOwner.set(owner, unsealed)
    written = nowWritten
    return stored
  }
}

async function askHost(call: 'sealText' | 'openSealedText', text: string): Promise<string | null> {
  try {
    return (await desktopBridge()?.[call](text)) ?? null
  } catch {
    return null
  }
}

/** An address may hold a name and a password when it comes from a document. */
function withoutLogin(request: EndpointRequestRecord): EndpointRequestRecord {
  const { baseUrl, pathTemplate } = request
  if (!holdsLogin(baseUrl) && !holdsLogin(pathTemplate)) return request
  const without = (address: string) => (holdsLogin(address) ? '' : address)
  return { ...request, baseUrl: without(baseUrl), pathTemplate: without(pathTemplate) }
}

function rowsOf({ queryParams, headers }: EndpointRequestRecord): EndpointHeaderRow[] {
  return [...queryParams, ...headers]
}

function secretRowValues(requests: Requests): Set<string> {
  const rows = requests.flatMap(rowsOf).filter(({ key }) => isSecretName(key))
  return new Set(rows.map(({ value }) => value).filter(Boolean))
}

function mapTexts(
  requests: Requests,
  change: (text: KeptText, place: string, isSecret: boolean) => KeptText,
): Requests {
  return requests.map((request) => {
    const { id, body, sealedBody, queryParams, headers } = request
    const changeRow = <Row extends EndpointHeaderRow>(row: Row, place: string): Row => {
      const { value, sealed } = change(row, place, isSecretName(row.key))
      return { ...row, value, sealed }
    }
    // What a colleague has sealed here may be anything.
    const isSecretBody = body === '' || holdsSecretMember(body)
    const newBody = change({ value: body, sealed: sealedBody }, id, isSecretBody)
    return {
      ...request,
      queryParams: queryParams.map((row) => changeRow(row, `${id}?${row.id}`)),
      headers: headers.map((row) => changeRow(row, `${id}:${row.id}`)),
      body: newBody.value,
      sealedBody: newBody.sealed,
    }
  })
}
