import { isPrivateNetworkUrl } from '../run/privateNetwork.ts'

/** Of the web also without its slashes, which browsers put right. */
const SCHEME = /^(?:https?:|[a-z][a-z\d+.-]*:\/\/)/i
const USER_AND_PASSWORD = /^[^\s:@]+:[^@]*@/
const HOST_AND_PORT = /^(?=.*\p{L})[\p{L}\p{N}._-]+:\d+$/u
const KNOWN_NAME =
  /^(?:localhost|[^\s@:]+\.(?:localhost|com|net|org|io|dev|kr|local|internal))(?::.*)?$/i
const IP_ADDRESS = /^(?:\d+(?:\.\d+){3}|\[[\da-f]*:[\da-f:.]*\])(?::.*)?$/i

const HOSTS = [USER_AND_PASSWORD, HOST_AND_PORT, KNOWN_NAME, IP_ADDRESS]

/**
 * The whole address that a text means, which may lack its scheme as in a browser. Null for a path:
 * that goes to the server from before, along with the credentials for it.
 */
export function withScheme(text: string): string | null {
  if (SCHEME.test(text)) return text
  const [host = ''] = text.split(/[/#]/, 1)
  if (!HOSTS.some((pattern) => pattern.test(host))) return null
  const plain = `http://${text}`
  const isNameOfOwnNetwork = !/[.[]/.test(host)
  return isNameOfOwnNetwork || isPrivateNetworkUrl(plain) ? plain : `https://${text}`
}
