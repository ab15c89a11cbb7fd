import { Agent } from 'node:http'
import type { Id } from '../../contract/api/common.ts'
import { type Call, call } from './load.ts'
import { apiDocument, PASSWORD, type SeededWorkspace } from './seed.ts'

interface OwnDocument {
  readonly id: Id
  readonly firstVersionId: Id
  latestVersionNumber: number
}

/** One of many who work at the same time. */
export interface Person {
  readonly number: number
  readonly workspaceId: Id
  readonly username: string
  readonly cookie: string
  /** Nobody else saves or publishes these. */
  readonly documents: readonly OwnDocument[]
  /** So many they have made so far. */
  calls: number
}

const SIGN_IN = 'sign-in'

const WORK = {
  list: ({ workspaceId }) => ({ path: `/api/workspaces/${workspaceId}/documents` }),
  document: (_, { id }) => ({ path: `/api/documents/${id}` }),
  search: ({ workspaceId }) => ({
    path: `/api/workspaces/${workspaceId}/documents/search?query=things-7%20field3`,
  }),
  save: (_, document) => {
    const expectedLatestVersionNumber = document.latestVersionNumber++
    // Saving what stands there already makes no version.
    const changed = apiDocument(`saved/${expectedLatestVersionNumber}`)
    const body = { document: { ...changed, expectedLatestVersionNumber } }
    return { method: 'PUT', path: `/api/documents/${document.id}`, body }
  },
  publish: (_, { id, firstVersionId }) => ({
    method: 'POST',
    path: `/api/documents/${id}/versions/${firstVersionId}/publish`,
  }),
  [SIGN_IN]: ({ username }) => ({
    method: 'POST',
    path: '/api/auth/login',
    body: { username, password: PASSWORD },
  }),
} satisfies Record<string, (person: Person, document: OwnDocument) => Call>

type Kind = keyof typeof WORK

/** What each person does, again and again. */
const DAY: readonly Kind[] = [
  ...Array<readonly Kind[]>(4).fill(['list', 'document', 'search', 'save', 'publish']).flat(),
  SIGN_IN,
]

export interface CrowdResult {
  /** Of each kind of call, in milliseconds, sorted. */
  readonly times: ReadonlyMap<string, readonly number[]>
  /** How many calls each person got answered, sorted. */
  readonly answered: readonly number[]
}

/** They call without a pause, each from an address of their own, and sign in on new connections. */
export async function crowd(
  url: string,
  people: readonly Person[],
  seconds: number,
): Promise<CrowdResult> {
  const times = new Map(Object.keys(WORK).map((kind) => [kind, [] as number[]]))
  const end = performance.now() + seconds * 1000
  const work = async (person: Person) => {
    const before = person.calls
    let agent = newConnection()
    while (performance.now() < end) {
      const kind = DAY[(person.number + person.calls) % DAY.length] ?? 'list'
      const document = person.documents[person.calls % person.documents.length]
      if (!document) throw new Error('Nobody works without documents')
      if (kind === SIGN_IN) {
        agent.destroy()
        agent = newConnection()
      }
      const sent = {
        cookie: kind === SIGN_IN ? '' : person.cookie,
        address: `10.0.${person.number >> 8}.${person.number & 255}`,
        ...WORK[kind](person, document),
      }
      const start = performance.now()
      await call(url, sent, agent)
      times.get(kind)?.push(performance.now() - start)
      person.calls += 1
    }
    agent.destroy()
    return person.calls - before
  }
  const answered = await Promise.all(people.map(work))
  const sorted = (numbers: readonly number[]) => numbers.toSorted((a, b) => a - b)
  return {
    times: new Map([...times].map(([kind, list]) => [kind, sorted(list)])),
    answered: sorted(answered),
  }
}

function newConnection() {
  return new Agent({ keepAlive: true, maxSockets: 1 })
}

const BEARABLE_MS = 1000
const STEP_SECONDS = 4

/** Lets more and more of them work, until one call in a hundred takes longer than a second. */
export async function findMostPeople(url: string, people: readonly Person[]) {
  let most = { people: 0, perSecond: 0 }
  for (let count = 10; count <= people.length; count = Math.ceil(count * 1.3)) {
    const { times } = await crowd(url, people.slice(0, count), STEP_SECONDS)
    const all = [...times.values()].flat().sort((a, b) => a - b)
    if (at(all, 0.99) > BEARABLE_MS) break
    most = { people: count, perSecond: all.length / STEP_SECONDS }
  }
  return most
}

/** Of sorted numbers. */
export function at(numbers: readonly number[], share: number): number {
  return numbers[Math.floor(numbers.length * share)] ?? 0
}

/** The members of these workspaces, first one of each, then a second one of each. */
export function peopleOf(workspaces: readonly SeededWorkspace[]): Person[] {
  const members = workspaces[0]?.cookies.length ?? 0
  return Array.from({ length: members * workspaces.length }, (_, number) => {
    const { id, cookies, usernames, documentIds, versionIds } = workspaces[
      number % workspaces.length
    ] as SeededWorkspace
    const member = Math.floor(number / workspaces.length)
    const share = Math.floor(documentIds.length / members)
    const documents = documentIds.map((id, index) => ({
      id,
      firstVersionId: versionIds[index] ?? 0,
      latestVersionNumber: 1,
    }))
    return {
      number,
      workspaceId: id,
      username: usernames[member] ?? '',
      cookie: cookies[member] ?? '',
      documents: documents.slice(member * share, (member + 1) * share),
      calls: 0,
    }
  })
}
