import { createSocket } from 'node:dgram'
import { Resolver } from 'node:dns/promises'
import { once } from 'node:events'
import { expect, onTestFinished, test, vi } from 'vitest'
import { findAddress, findPublicAddress, isPublicAddress } from './publicAddresses.ts'

test.each([
  ['8.8.8.8', true],
  ['172.15.255.255', true],
  ['2606:4700::1111', true],
  ['127.0.0.1', false],
  ['10.1.2.3', false],
  ['172.31.0.1', false],
  ['192.168.0.1', false],
  ['169.254.169.254', false],
  ['100.100.0.1', false],
  ['0.0.0.0', false],
  ['255.255.255.255', false],
  ['::1', false],
  ['::', false],
  ['::ffff:127.0.0.1', false],
  ['::ffff:8.8.8.8', false],
  ['64:ff9b::7f00:1', false],
  ['2002:7f00:1::', false],
  ['fe80::1', false],
  ['fd00::1', false],
  ['ff02::1', false],
  ['example.com', false],
])('%s is public: %s', (address, expected) => {
  expect(isPublicAddress(address)).toBe(expected)
})

const never = new AbortController().signal

test.each(['http://localhost/', 'http://[::1]/', 'http://2130706433/', 'http://0x7f.1/'])(
  '%s leads into the own network, however it is written',
  async (url) => {
    expect(await findPublicAddress(new URL(url), false, never)).toBeNull()
    expect(await findPublicAddress(new URL(url), true, never)).toBeTypeOf('function')
  },
)

/** A name server that stays silent unless the test answers. */
async function startNameServer() {
  const socket = createSocket('udp4').bind(0, '127.0.0.1')
  await once(socket, 'listening')
  onTestFinished(() => void socket.close())
  const resolver = new Resolver()
  resolver.setServers([`127.0.0.1:${socket.address().port}`])
  return { socket, resolver }
}

test('a name that no server answers is given up with its call, and never occupies the system', async () => {
  const { socket, resolver } = await startNameServer()
  const call = new AbortController()
  socket.once('message', () => call.abort())
  const askSystem = vi.fn()
  const found = findAddress('silent.example', call.signal, resolver, askSystem)
  await expect(found).rejects.toThrow('ECANCELLED')
  expect(askSystem).not.toHaveBeenCalled()
})

test('a name that the servers don’t know may stand in the hosts file', async () => {
  const { socket, resolver } = await startNameServer()
  const NO_SUCH_NAME = 0x8183
  socket.on('message', (question, { port, address }) => {
    question.writeUInt16BE(NO_SUCH_NAME, 2)
    socket.send(question, port, address)
  })
  const inHostsFile = { address: '10.0.0.7', family: 4 }
  expect(await findAddress('staging.example', never, resolver, async () => inHostsFile)).toEqual(
    inHostsFile,
  )
})
