import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import { readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const CIPHER = 'aes-256-gcm'
const KEY_BYTES = 32
const IV_BYTES = 12
const TAG_BYTES = 16

/** Encrypts with a key that lies in the profile, readable for its owner alone. */
export function createSafeStorage(profile: () => string) {
  let key: Buffer | undefined
  return {
    isEncryptionAvailable: () => true,
    getSelectedStorageBackend: () => 'unknown',
    encryptString(text: string): Buffer {
      const iv = randomBytes(IV_BYTES)
      const cipher = createCipheriv(CIPHER, readKey(), iv)
      const encrypted = [cipher.update(text, 'utf8'), cipher.final()]
      return Buffer.concat([iv, cipher.getAuthTag(), ...encrypted])
    },
    decryptString(encrypted: Buffer): string {
      const decipher = createDecipheriv(CIPHER, readKey(), encrypted.subarray(0, IV_BYTES))
      decipher.setAuthTag(encrypted.subarray(IV_BYTES, IV_BYTES + TAG_BYTES))
      return decipher.update(encrypted.subarray(IV_BYTES + TAG_BYTES)) + decipher.final('utf8')
    },
  }

  function readKey(): Buffer {
    key ??= readOrCreate(join(profile(), 'storage-key'))
    return key
  }
}

function readOrCreate(file: string): Buffer {
  // A power cut may leave it empty.
  if (!statSync(file, { throwIfNoEntry: false })?.size) {
    writeFileSync(file, randomBytes(KEY_BYTES), { mode: 0o600 })
  }
  return readFileSync(file)
}
