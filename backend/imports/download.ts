import { request as requestHttp } from 'node:http'
import { request as requestHttps } from 'node:https'
import { fileText } from '../../contract/fileText.ts'
import { readAnswerBytes } from '../base/answerBytes.ts'
import { findPublicAddress } from '../base/publicAddresses.ts'
import { untilAborted } from '../base/untilAborted.ts'
import { importFailure } from './failures.ts'

const LONGEST_MS = 10_000
const LARGEST_BYTES = 10 * 1024 * 1024
const MOST_REDIRECTS = 3

interface Download {
  readonly text: string
  /** After all redirects. */
  readonly address: string
}

/** Fetches a document from an address that a user typed, without cookies or anything else of ours. */
export async function download(address: string, allowPrivate: boolean): Promise<Download> {
  const signal = AbortSignal.timeout(LONGEST_MS)
  try {
    return await untilAborted(follow(new URL(address), allowPrivate, signal), signal)
  } catch {
    // Whoever typed the address learns only that it doesn't work, not what lies behind it.
    throw importFailure('IMPORT_URL_FAILED')
  }
}

async function follow(start: URL, allowPrivate: boolean, signal: AbortSignal): Promise<Download> {
  let url = start
  for (let redirects = 0; redirects <= MOST_REDIRECTS; redirects += 1) {
    const answer = await get(url, allowPrivate, signal)
    if (typeof answer === 'string') return { text: answer, address: url.href }
    url = answer
  }
  throw new Error('Too many redirects')
}

/** Answers the text, or where it has gone. */
async function get(url: URL, allowPrivate: boolean, signal: AbortSignal): Promise<string | URL> {
  if (url.protocol !== 'http:' && url.protocol !== 'https:') throw new Error('Not a web address')
  const lookup = await findPublicAddress(url, allowPrivate, signal)
  if (!lookup) throw new Error('Not a public address')
  const request = url.protocol === 'https:' ? requestHttps : requestHttp
  const headers = {
    Accept: 'application/json, application/yaml, */*',
    'Accept-Encoding': 'identity',
  }
  return new Promise((resolve, reject) => {
    request(url, { lookup, signal, headers, agent: false }, async (response) => {
      const { statusCode = 0 } = response
      try {
        if (statusCode >= 300 && statusCode < 400 && response.headers.location) {
          response.destroy()
          return resolve(new URL(response.headers.location, url))
        }
        if (statusCode < 200 || statusCode >= 300) throw new Error(`Status ${statusCode}`)
        const bytes = await readAnswerBytes(response, LARGEST_BYTES, 'FAILS')
        if (!bytes) throw new Error('Too large')
        resolve(fileText(bytes))
      } catch (error) {
        response.destroy()
        reject(error)
      }
    })
      .on('error', reject)
      .end()
  })
}
