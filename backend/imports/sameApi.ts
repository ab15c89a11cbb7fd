import { cut } from '../base/text.ts'
import type { Origin } from '../documents/origin.ts'
import type { Analysis } from './analysis.ts'
import { publicAddress } from './places/addresses.ts'

const LONGEST_TITLE = 300

export function originOf({
  documentTitle,
  serverUrl,
}: Pick<Analysis, 'documentTitle' | 'serverUrl'>): Origin {
  return {
    apiTitle: cut(documentTitle.trim(), LONGEST_TITLE) || null,
    apiServer: publicAddress(serverUrl) && serverUrl,
  }
}

/** Whether something describes the same API as a file, whose newer versions may change title or server. */
export function sameApiAs(file: Origin): (other: Origin) => boolean {
  const server = publicAddress(file.apiServer)
  const known = new Map<string, boolean>()
  return (other) => {
    const key = JSON.stringify([other.apiTitle, other.apiServer])
    const answer = known.get(key) ?? isSame(publicAddress(other.apiServer), other.apiTitle)
    known.set(key, answer)
    return answer
  }

  function isSame(otherServer: typeof server, otherTitle: string | null): boolean {
    const hasSameHost = !differ(server?.host, otherServer?.host)
    if (server && otherServer && hasSameHost && server.path === otherServer.path) return true
    return hasSameHost && !differ(file.apiTitle?.trim(), otherTitle?.trim())
  }
}

/** What one of two doesn't say is no difference. */
const differ = (one: string | undefined, other: string | undefined) =>
  Boolean(one && other && one !== other)
