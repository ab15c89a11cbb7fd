import { expect, it } from 'vitest'
import { LANDSCAPE, type PageFormat, PORTRAIT } from '../page/pageFormat.ts'
import { writeImagePagesPdf } from './writeImagePagesPdf.ts'

/** One character for each byte. */
async function fileOf(jpegs: readonly Blob[], { pixels, points }: PageFormat) {
  const file = writeImagePagesPdf(jpegs, pixels, points)
  return Buffer.from(await file.arrayBuffer()).toString('latin1')
}

it('writes a page byte for byte', async () => {
  expect(await fileOf([new Blob([new Uint8Array([0xff, 0xd8, 0x0a])])], LANDSCAPE)).toBe(
    [
      '%PDF-1.4\n%\xc3\xa2\xc3\xa3\xc3\x8f\xc3\x93',
      '1 0 obj\n<< /Type /Catalog /Pages 2 0 R >>\nendobj',
      '3 0 obj\n<< /Type /XObject /Subtype /Image /Width 3508 /Height 2480 /ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode /Length 3 >>',
      'stream\n\xff\xd8\n\nendstream\nendobj',
      '4 0 obj\n<< /Length 37 >>\nstream\nq\n841.89 0 0 595.28 0 0 cm\n/Im1 Do\nQ\n\nendstream\nendobj',
      '5 0 obj\n<< /Type /Page /Parent 2 0 R /MediaBox [0 0 841.89 595.28] /Resources << /XObject << /Im1 3 0 R >> >> /Contents 4 0 R >>\nendobj',
      '2 0 obj\n<< /Type /Pages /Count 1 /Kids [5 0 R] >>\nendobj',
      'xref\n0 6\n0000000000 65535 f \n0000000019 00000 n \n0000000461 00000 n \n0000000068 00000 n \n0000000238 00000 n \n0000000325 00000 n ',
      'trailer\n<< /Size 6 /Root 1 0 R >>\nstartxref\n518\n%%EOF',
    ].join('\n'),
  )
})

it('points at every object of twelve pages', async () => {
  const jpegs = Array.from({ length: 12 }, (_, page) => new Blob(['é'.repeat(page + 1)]))
  const file = await fileOf(jpegs, PORTRAIT)
  const table = file.slice(Number(/startxref\n(\d+)\n%%EOF$/.exec(file)?.[1]))
  const numbers = Array.from(table.matchAll(/(\d{10}) 00000 n \n/g), ([, offset]) =>
    Number(/^(\d+) 0 obj\n/.exec(file.slice(Number(offset)))?.[1]),
  )
  expect(table).toMatch(/^xref\n0 39\n/)
  expect(numbers).toEqual(Array.from({ length: 38 }, (_, index) => index + 1))
  expect(file).toContain('<< /Length 38 >>\nstream\nq\n595.28 0 0 841.89 0 0 cm\n/Im12 Do\n')
  expect(file).toContain('/Im12 36 0 R >> >> /Contents 37 0 R')
  expect(file).toMatch(/\/Count 12 \/Kids \[5 0 R 8 0 R .* 38 0 R\]/)
})
