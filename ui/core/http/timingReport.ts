/** Timing of the document, draft and sharing calls, for whoever looks into a slow screen. */

export interface ServerTiming {
  readonly serverMs?: number
  readonly sqlMs?: number
  readonly sqlCount?: number
  readonly poolMs?: number
}

export interface ApiTimingSample extends ServerTiming {
  /** The path without its query, its ids replaced by ":id". */
  readonly route: string
  readonly source: 'network' | 'cache'
  readonly status: number
  readonly totalMs: number
  readonly headersMs?: number
  readonly decodeMs?: number
}

export interface RouteReport {
  readonly route: string
  readonly requests: number
  readonly cacheHits: number
  readonly networkP50Ms: number | null
  readonly networkP95Ms: number | null
  readonly sqlP95Ms: number | null
  readonly samples: readonly ApiTimingSample[]
}

declare global {
  interface Window {
    readonly quorvanePerformance?: {
      readonly report: () => readonly RouteReport[]
      readonly clear: () => void
    }
  }
}

const MAX_SAMPLES = 200

const RECORDED_PATH =
  /^\/api\/(?:(?:workspaces|documents|drafts|category-drafts)\/\d+|received-shared-documents)(?:\/|$)/

const samples: ApiTimingSample[] = []

/** Offers the report to the developer console. */
export function installApiPerformanceReport(): void {
  Object.defineProperty(window, 'quorvanePerformance', {
    configurable: true,
    enumerable: false,
    value: { report: getApiPerformanceReport, clear: () => samples.splice(0) },
  })
}

export function recordTimingSample(path: string, sample: Omit<ApiTimingSample, 'route'>): void {
  const [pathname = ''] = path.split('?', 1)
  if (!RECORDED_PATH.test(pathname)) return
  samples.push({ route: pathname.replace(/\/\d+(?=\/|$)/g, '/:id'), ...sample })
  if (samples.length > MAX_SAMPLES) samples.shift()
}

/** Reads a header such as `app;dur=12.5, sql;dur=3.1;desc="queries=4"`. */
export function parseServerTiming(header: string | null): ServerTiming {
  const durations = new Map<string, number>()
  for (const entry of (header ?? '').split(',')) {
    const [, name, duration] = /^\s*([a-z_]+);dur=(\d+(?:\.\d+)?)/.exec(entry) ?? []
    if (name && duration) durations.set(name, Number(duration))
  }
  const [, queries] = /queries=(\d+)/.exec(header ?? '') ?? []
  return {
    serverMs: durations.get('app'),
    sqlMs: durations.get('sql'),
    sqlCount: queries ? Number(queries) : undefined,
    poolMs: durations.get('pool'),
  }
}

export function getApiPerformanceReport(): readonly RouteReport[] {
  const routes = new Set(samples.map((sample) => sample.route))
  return [...routes].map((route) => {
    const all = samples.filter((sample) => sample.route === route)
    const network = all.filter((sample) => sample.source === 'network')
    const totals = network.map((sample) => sample.totalMs)
    return {
      route,
      requests: network.length,
      cacheHits: all.length - network.length,
      networkP50Ms: percentile(totals, 0.5),
      networkP95Ms: percentile(totals, 0.95),
      sqlP95Ms: percentile(
        network.flatMap((sample) => sample.sqlMs ?? []),
        0.95,
      ),
      samples: all.map((sample) => ({ ...sample })),
    }
  })
}

function percentile(values: readonly number[], fraction: number): number | null {
  const sorted = values.toSorted((left, right) => left - right)
  const value = sorted[Math.ceil(sorted.length * fraction) - 1]
  return value === undefined ? null : Math.round(value * 10) / 10
}
