export function median(times: readonly number[]): number {
  return times.toSorted((a, b) => a - b)[times.length >> 1] ?? 0
}

/** The median time of each task in milliseconds; the tasks take turns, so that all have the same luck. */
export function medianTimes<Name extends string>(
  tasks: Readonly<Record<Name, () => unknown>>,
  runs = 21,
): Record<Name, number> {
  const names = Object.keys(tasks) as Name[]
  const times = new Map(names.map((name) => [name, [] as number[]]))
  // The first runs are for the compiler.
  for (let run = -3; run < runs; run += 1) {
    for (const name of names) {
      const start = performance.now()
      tasks[name]()
      if (run >= 0) times.get(name)?.push(performance.now() - start)
    }
  }
  const medians = names.map((name) => [name, median(times.get(name) ?? [])])
  return Object.fromEntries(medians)
}
