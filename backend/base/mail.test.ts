import { once } from 'node:events'
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { type AddressInfo, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { expect, onTestFinished, test } from 'vitest'
import { createOutbox, createSmtpMailer } from './mail.ts'

test('mails that leave at once are kept apart', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'quorvane-outbox-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const { send } = createOutbox(folder, () => new Date(0))
  const receivers = ['anna@example.com', 'ben@example.com', 'cho@example.com']
  await Promise.all(receivers.map((to) => send({ to, subject: 'Code', text: '123456' })))
  const mails = readdirSync(folder).map((file) => readFileSync(join(folder, file), 'utf8'))
  expect(mails.map((mail) => JSON.parse(mail).to).sort()).toEqual(receivers)
})

test('an address is never taken apart to find another one in it', async () => {
  const recipients: string[] = []
  const smtp = createServer((socket) => {
    socket.on('error', () => {}).write('220 ready\r\n')
    createInterface(socket).on('line', (line) => {
      const [, recipient] = /^RCPT TO:<(.*)>/.exec(line) ?? []
      if (recipient) recipients.push(recipient)
      socket.write(line === 'DATA' ? '554 enough\r\n' : '250 ok\r\n')
    })
  }).listen(0, '127.0.0.1')
  onTestFinished(() => void smtp.close())
  await once(smtp, 'listening')
  const { port } = smtp.address() as AddressInfo
  const { send } = createSmtpMailer(`smtp://127.0.0.1:${port}`, 'Quorvane <noreply@example.com>')
  for (const to of [
    'a<ben@evil.example>',
    'a,ben@evil.example',
    '"b\\en"@evil.example',
    '(a)ben@evil.example',
    'cho@example.com',
  ]) {
    await send({ to, subject: 'Invitation', text: '' }).catch(() => undefined)
  }
  expect(recipients).toContain('cho@example.com')
  expect(recipients).not.toContain('ben@evil.example')
})
