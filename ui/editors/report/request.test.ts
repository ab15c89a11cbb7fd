import { expect, it } from 'vitest'
import { pdfExportFileName } from './request.ts'
import { aRequest } from './testing.ts'

const brand = (name: string | null, hideQuorvaneBranding: boolean) => ({
  branding: { name, logoDataUrl: null, hideQuorvaneBranding },
})

it.each([
  [{ sourceType: 'DOCUMENT', label: '주문 조회 API' }, 'quorvane-document-주문-조회-API'],
  [{ label: '\\/:*?"<>|' }, 'quorvane-category-export'],
  [brand('A/B Corp', false), 'quorvane-category-Orders'],
  [brand('A/B Corp', true), 'A-B-Corp-category-Orders'],
  [brand(null, true), 'Shop-category-Orders'],
] as const)('names the file for %j, by the clock of Seoul', (values, name) => {
  const time = Date.parse('2026-12-21T18:07:00Z')
  expect(pdfExportFileName(aRequest([], values), time)).toBe(`${name}-20261222-0307.pdf`)
})
