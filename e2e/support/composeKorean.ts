import type { Page } from 'playwright-core'

/**
 * Types "한글" as an input method does, which takes each syllable out before it puts it in for good. Enter ends the
 * last one and must do nothing else.
 */
export async function composeKorean(page: Page): Promise<void> {
  const input = await page.context().newCDPSession(page)
  const compose = async (steps: string) => {
    for (const text of steps) {
      await input.send('Input.imeSetComposition', { text, selectionStart: 1, selectionEnd: 1 })
    }
  }
  const finish = async (text: string) => {
    await input.send('Input.imeSetComposition', { text: '', selectionStart: 0, selectionEnd: 0 })
    await input.send('Input.insertText', { text })
  }
  await compose('ㅎ하한')
  await finish('한')
  await compose('ㄱ그글')
  await input.send('Input.dispatchKeyEvent', {
    type: 'rawKeyDown',
    key: 'Enter',
    windowsVirtualKeyCode: 229,
  })
  await finish('글')
}
