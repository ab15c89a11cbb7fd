/** What a running task says about itself. */
export interface RequestMeta {
  readonly label?: string
  readonly detail?: string
}

export interface RequestActivity extends RequestMeta {
  readonly activeCount: number
  /** Wall-clock time at which the longest running task began; null when nothing runs. */
  readonly startedAt: number | null
}

interface TrackedEntry extends RequestMeta {
  readonly startedAt: number
}

const IDLE: RequestActivity = { activeCount: 0, startedAt: null }

const entries = new Map<symbol, TrackedEntry>()
const listeners = new Set<() => void>()
let activity = IDLE

/** Runs the task and lets the request-progress notice know of it, unless it has its `own`. */
export async function trackRequest<Result>(
  task: (update: (meta: RequestMeta) => void) => Promise<Result>,
  meta: RequestMeta | 'own' = {},
): Promise<Result> {
  if (meta === 'own') return task(() => {})
  const key = Symbol('request')
  entries.set(key, { startedAt: Date.now(), ...meta })
  publish()
  try {
    return await task((changes) => {
      const entry = entries.get(key)
      if (!entry) return
      entries.set(key, { ...entry, ...changes })
      publish()
    })
  } finally {
    entries.delete(key)
    publish()
  }
}

export function subscribeRequestActivity(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** The same object until something changes. */
export function getRequestActivity(): RequestActivity {
  return activity
}

function publish(): void {
  activity = entries.size === 0 ? IDLE : summarize([...entries.values()])
  for (const listener of [...listeners]) listener()
}

function summarize(running: readonly TrackedEntry[]): RequestActivity {
  const described = running.find(({ label }) => label) ?? running.find(({ detail }) => detail)
  return {
    activeCount: running.length,
    startedAt: Math.min(...running.map((entry) => entry.startedAt)),
    label: described?.label,
    detail: described?.detail,
  }
}
