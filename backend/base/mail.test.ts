import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { createOutbox } from './mail.ts'

test('mails that leave at once are kept apart', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'quorvane-outbox-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const { send } = createOutbox(folder, () => new Date(0))
  const receivers = ['anna@example.com', 'ben@example.com', 'cho@example.com']
  await Promise.all(receivers.map((to) => send({ to, subject: 'Code', text: '123456' })))
  const mails = readdirSync(folder).map((file) => readFileSync(join(folder, file), 'utf8'))
  expect(mails.map((mail) => JSON.parse(mail).to).sort()).toEqual(receivers)
})
