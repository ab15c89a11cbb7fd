/*
 * Checks that the register link carries only the digits of the number, and that no register gives
 * no link.
 */
import { expect, it } from 'vitest'
import { registerLookupUrl } from './businessInfo.ts'

it.each([
  ['https://register.example', 'https://register.example/bizCommPop.do?wrkr_no=1234567890'],
  ['', ''],
])('finds the operator in the register "%s" at "%s"', (register, url) => {
  expect(registerLookupUrl(register, '123-45-67890')).toBe(url)
})
