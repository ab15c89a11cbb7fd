import { isIP } from 'node:net'
import { isPublicAddress } from '../base/publicAddresses.ts'
import { cut } from '../base/text.ts'
import type { Origin } from '../documents/origin.ts'
import type { Analysis } from './analysis.ts'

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

interface Address {
  readonly host: string
  readonly path: string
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

  function isSame(otherServer: Address | null, otherTitle: string | null): boolean {
    const hasSameHost = !differ(server?.host, otherServer?.host)
    if (server && otherServer && hasSameHost && server.path === otherServer.path) return true
    return hasSameHost && !differ(file.apiTitle?.trim(), otherTitle?.trim())
  }
}

/** What one of two doesn't say is no difference. */
const differ = (one: string | undefined, other: string | undefined) =>
  Boolean(one && other && one !== other)

export function isSameAddress(one: string, other: string): boolean {
  const [a, b] = [addressOf(one), addressOf(other)]
  return a.host === b.host && a.path === b.path
}

/** A path alone or an address of the own network may be that of any API. */
function publicAddress(url: string | null): Address | null {
  const address = addressOf(url ?? '')
  const name = address.host.replace(/:\d+$/, '')
  const isLocal = isIP(name) ? !isPublicAddress(name) : !/\.(?!local$|localhost$)[^.]+$/.test(name)
  return isLocal ? null : address
}

/** Without what leads to the same place: scheme, usual port, letter case, last slash. */
function addressOf(url: string): Address {
  const [, host = '', path = ''] =
    /^(?:(?:[a-z][a-z\d+.-]*:)?\/\/([^/?#]*))?([^?#]*)/i.exec(url) ?? []
  return {
    host: host
      .toLowerCase()
      .replace(/^.*@/, '')
      .replace(/:(80|443)$/, ''),
    path: path.replace(/\/+$/, ''),
  }
}
