/*
 * Tests sealing and opening with a toy cipher in place of the system's key store.
 */
import { expect, test } from 'vitest'
import { createTextSealer } from './secureStorage.ts'

function sealerOn(backend: 'kwallet' | 'basic_text') {
  const safeStorage = {
    isEncryptionAvailable: () => true,
    getSelectedStorageBackend: () => backend,
    // Adds "!" and turns the bytes round, so "ab" becomes "!ba". A sealed text therefore starts
    // with byte 33, which decryptString checks.
    encryptString: (text: string) => Buffer.from(`${text}!`).reverse(),
    decryptString: (bytes: Buffer) => {
      if (bytes[0] !== 33) throw new Error('Not sealed with this key')
      return Buffer.from(bytes).reverse().toString().slice(0, -1)
    },
  }
  return { safeStorage, ...createTextSealer({ safeStorage, platform: 'linux' }) }
}

test('a page can open what a page has sealed, and nothing else', () => {
  const { sealText, openSealedText, safeStorage } = sealerOn('kwallet')
  expect(openSealedText(sealText('Bearer 비밀'))).toBe('Bearer 비밀')
  const session = safeStorage.encryptString('[{"name":"session"}]').toString('base64')
  // The first decrypts but lacks the page mark, the second fails to decrypt, and the third is no
  // string.
  expect([session, 'damaged', 5].map(openSealedText)).toEqual([null, null, null])
})

test('a text of 1 MiB is sealed, and none that is longer', () => {
  const { sealText } = sealerOn('kwallet')
  const longest = 'a'.repeat(1024 * 1024)
  // The limit itself still passes; one character more gives null.
  expect([longest, `${longest}a`].map((text) => sealText(text) === null)).toEqual([false, true])
})

test('nothing is sealed with a key that everybody knows', () => {
  // Encryption is reported as available here, so the name of the back end alone decides.
  expect(sealerOn('basic_text').sealText('Bearer 1')).toBeNull()
})
