import { type OpenSheet, workOfKeys } from './drawnTime.ts'

/** The XML editor alone; every element has a text, so there are twice as many rows. */
export async function measureXmlEditor(open: OpenSheet): Promise<void> {
  for (const nodes of [100, 1_000]) {
    const page = await open({ page: 'xml', nodes })
    const [time = 0] = await workOfKeys([page.locator('.spec-xml textarea').first()])
    console.log(`a key in an XML body of ${nodes} elements: ${time.toFixed(0)} ms`)
    await page.close()
  }
}
