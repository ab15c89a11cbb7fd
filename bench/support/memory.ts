import { readdirSync, readFileSync } from 'node:fs'

/** Without the pages of files, which the system keeps in memory as long as there is room. */
export function memoryOf(processId: number | undefined): string {
  try {
    const status = readFileSync(`/proc/${processId}/status`, 'utf8')
    return `${Math.round(Number(/RssAnon:\s+(\d+)/.exec(status)?.[1]) / 1024)} MB`
  } catch {
    return 'not known on this system'
  }
}

/** Of all processes that this one started, in MB. Needs Linux. */
export function memoryBelow(processId: number): number {
  const read = (path: string) => readFileSync(`/proc/${path}`, 'utf8')
  try {
    return readdirSync(`/proc/${processId}/task`)
      .flatMap((thread) => read(`${processId}/task/${thread}/children`).match(/\d+/g) ?? [])
      .reduce((sum, child) => {
        const kilobytes = read(`${child}/status`).match(/(?<=Rss(?:Anon|Shmem):\s+)\d+/g) ?? []
        const own = kilobytes.reduce((total, value) => total + Number(value) / 1024, 0)
        return sum + own + memoryBelow(Number(child))
      }, 0)
  } catch {
    return 0
  }
}
