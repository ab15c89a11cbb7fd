import type { SafeStorage } from 'electron'

export interface SecureStorageOptions {
  readonly safeStorage: Pick<
    SafeStorage,
    'isEncryptionAvailable' | 'encryptString' | 'decryptString' | 'getSelectedStorageBackend'
  >
  readonly platform: NodeJS.Platform
}

export type TextSealer = ReturnType<typeof createTextSealer>

const LONGEST_TEXT = 1024 * 1024
/** Pages get back only what a page has sealed: the saved session is under the same key. */
const PAGE_MARK = 'page:'

/** Seals texts that a page wants to store, and opens them again. Null where that can't be done. */
export function createTextSealer(options: SecureStorageOptions) {
  const { safeStorage } = options
  return { sealText, openSealedText }

  function sealText(text: unknown): string | null {
    if (typeof text !== 'string' || text.length > LONGEST_TEXT || !canEncrypt(options)) return null
    return safeStorage.encryptString(PAGE_MARK + text).toString('base64')
  }

  function openSealedText(sealed: unknown): string | null {
    if (typeof sealed !== 'string' || !canEncrypt(options)) return null
    try {
      const text = safeStorage.decryptString(Buffer.from(sealed, 'base64'))
      return text.startsWith(PAGE_MARK) ? text.slice(PAGE_MARK.length) : null
    } catch {
      return null
    }
  }
}

/** `basic_text` is the name of a back end that encrypts with a key everybody knows. */
export function canEncrypt({ safeStorage, platform }: SecureStorageOptions): boolean {
  return (
    safeStorage.isEncryptionAvailable() &&
    !(platform === 'linux' && safeStorage.getSelectedStorageBackend() === 'basic_text')
  )
}
