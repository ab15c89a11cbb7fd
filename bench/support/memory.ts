import { readFileSync } from 'node:fs'

/** Without the pages of files, which the system keeps in memory as long as there is room. */
export function memoryOf(processId: number | undefined): string {
  try {
    const status = readFileSync(`/proc/${processId}/status`, 'utf8')
    return `${Math.round(Number(/RssAnon:\s+(\d+)/.exec(status)?.[1]) / 1024)} MB`
  } catch {
    return 'not known on this system'
  }
}
