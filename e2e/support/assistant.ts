import type { Page } from 'playwright-core'

/** Connects the stand-in for Codex and opens the chat, with the caret in its field. */
export async function openAssistant(page: Page, userId: number): Promise<void> {
  await page.evaluate(
    (id) => localStorage.setItem(`quorvane.local-ai-provider.v2:${id}`, 'codex'),
    userId,
  )
  await page.reload()
  await page.getByRole('button', { name: 'Quorvane AI 채팅 열기' }).click()
  await page.locator('.ai-form textarea:focus').waitFor()
}
