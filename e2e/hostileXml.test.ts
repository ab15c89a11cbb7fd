import { expect } from 'vitest'
import { fill, hostileDenseXml, hostileNestedXml, hostileXml } from './fixtures/hostileTexts.ts'
import { test } from './support/browserTest.ts'
import { pageScript } from './support/pageScript.ts'

declare const xml: typeof import('../ui/model/xml/storedXml.ts')

const growing = `<!DOCTYPE a [<!ENTITY b "${'b'.repeat(80_000)}">]><a>${'&b;'.repeat(30_000)}</a>`
const prefixes = Array.from({ length: 5_000 }, (_, number) => `<p${number}:a/>`).join('')

test('XML that would keep the parser of a browser busy is kept as it is', async ({ openPage }) => {
  const page = await openPage()
  await page.addScriptTag({ content: await pageScript('xml', 'ui/model/xml/storedXml.ts') })
  const areKept = await page.evaluate(
    (texts) => texts.map((text) => xml.storedXmlText(xml.parseXmlNodesOrEmpty(text)) === text),
    [growing, prefixes, hostileXml(100_000), hostileNestedXml(100_000), hostileDenseXml(100_000)],
  )
  expect(areKept).toEqual([true, true, true, true, true])

  const generated = `<a>${fill(20_000, () => '<x:b xmlns:x="urn:x">c</x:b>')}</a>`
  const office = `<a${fill(1000, (number) => ` xmlns:p${number}="u"`)}>${fill(100_000, () => '<p1:run><p1:text>one word</p1:text></p1:run>')}</a>`
  const roots = await page.evaluate(
    (texts) => texts.map((text) => xml.parseXmlNodesOrEmpty(text).length),
    [generated, office],
  )
  expect(roots).toEqual([1, 1])
})
