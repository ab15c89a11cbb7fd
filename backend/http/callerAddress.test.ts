import { expect, test } from 'vitest'
import { callerAddressBehind, networkOf } from './callerAddress.ts'

test.each([
  ['no proxy is set', null, '10.0.0.1', '7.7.7.7', '10.0.0.1'],
  ['it passes by the proxy', '10.0.0.1', '10.0.0.2', '7.7.7.7', '10.0.0.2'],
  ['the caller wrote entries of his own', '10.0.0.1', '10.0.0.1', '6.6.6.6, 7.7.7.7', '7.7.7.7'],
  ['IPv4 arrives inside IPv6', '10.0.0.1', '::ffff:10.0.0.1', '7.7.7.7', '7.7.7.7'],
  ['the proxy is spelt otherwise', '0:0:0:0:0:0:0:1', '::1', '2001:db8::7', '2001:db8::7'],
  ['the proxy adds the port', '10.0.0.1', '10.0.0.1', '6.6.6.6, 7.7.7.7:5678', '7.7.7.7'],
  ['the proxy adds brackets', '10.0.0.1', '10.0.0.1', '[2001:db8::7]', '2001:db8::7'],
  ['the proxy adds both', '10.0.0.1', '10.0.0.1', '[2001:db8::7]:443', '2001:db8::7'],
  ['the proxy names nobody', '10.0.0.1', '10.0.0.1', undefined, '10.0.0.1'],
  ['the last entry is no address', '10.0.0.1', '10.0.0.1', '7.7.7.7, unknown', '10.0.0.1'],
  ['there is no connection', '10.0.0.1', '', '7.7.7.7', ''],
])('the address of a call when %s', (_, proxy, connected, forwardedFor, address) => {
  expect(callerAddressBehind(proxy)(connected, forwardedFor)).toBe(address)
})

test.each([
  ['10.0.0.1', '10.0.0.1'],
  ['::ffff:10.0.0.1', '::ffff:10.0.0.1'],
  ['::1', '0:0:0:0'],
  ['2001:db8::1', '2001:db8:0:0'],
  ['2001:db8::2:3:4:5:6', '2001:db8:0:2'],
  ['2001:db8:1:2:3:4:5:6', '2001:db8:1:2'],
  ['', ''],
])('%j belongs to %j', (address, network) => {
  expect(networkOf(address)).toBe(network)
})
