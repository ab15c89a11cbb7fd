import { expect, test } from 'vitest'
import { createTestServer } from '../testing/server.ts'
import { isKnownNetwork, rememberNetwork } from './knownNetworks.ts'

test('an account’s twenty latest networks are known for thirty days, to nobody else', async () => {
  const server = createTestServer()
  const [anna, ben] = [await server.person('anna'), await server.person('ben')]
  const signIn = (network: number, day: number, { id } = anna) =>
    server.change(({ database }) => rememberNetwork(database, id, `${network}`, dateOf(day)))
  const known = (day: number, { id } = anna) =>
    Array.from({ length: 25 }, (_, network) => network).filter((network) =>
      isKnownNetwork(server.database.reader, id, `${network}`, dateOf(day)),
    )
  for (let network = 0; network < 22; network++) await signIn(network, network)
  await signIn(24, 1, ben)
  expect([known(22).length, known(22)[0], known(22, ben)]).toEqual([20, 2, [24]])
  await signIn(2, 25)
  expect(known(49)).toEqual([2, 20, 21])
  expect(server.database.reader.count`SELECT count(*) FROM known_networks`).toBe(21)
  await server.close()
})

const dateOf = (day: number) => new Date(Date.UTC(2026, 2, day)).toISOString()
