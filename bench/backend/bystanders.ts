import { setTimeout as pause } from 'node:timers/promises'
import { type Call, load } from './load.ts'
import { apiDocument, PASSWORD, type SeededWorkspace } from './seed.ts'

/** The time within which 99 % of each kind of call were answered, in milliseconds. */
export interface Waiting {
  readonly signIn: number
  readonly save: number
  readonly read: number
  readonly longest: number
  readonly seconds: number
}

/** Others sign in, save and read, one call after the other, as long as `work` takes. */
export async function watchBystanders(
  url: string,
  { id, cookies: [cookie = ''], usernames: [username], documentIds }: SeededWorkspace,
  work: () => Promise<unknown>,
): Promise<Waiting> {
  let isWorking = true
  const begin = performance.now()
  const keepCalling = (next: (number: number) => Call) => load(url, 1, 600, next, () => isWorking)
  const [signIn, save, read] = await Promise.all([
    keepCalling(() => ({
      method: 'POST',
      path: '/api/auth/login',
      cookie: '',
      body: { username, password: PASSWORD },
    })),
    keepCalling((number) => ({
      method: 'POST',
      path: `/api/workspaces/${id}/documents`,
      cookie,
      body: { document: apiDocument(`bystander/${number}`) },
    })),
    keepCalling((number) => ({
      path: `/api/documents/${documentIds[number % documentIds.length]}`,
      cookie,
    })),
    work()
      // What a call sends to open windows leaves after its answer.
      .then(() => pause(100))
      .finally(() => {
        isWorking = false
      }),
  ])
  return {
    signIn: signIn.p99,
    save: save.p99,
    read: read.p99,
    longest: Math.max(signIn.longest, save.longest, read.longest),
    seconds: (performance.now() - begin) / 1000,
  }
}
