import type { Page } from 'playwright-core'

/** Calls the backend as the user of the page. */
export async function call<Answer>(
  page: Page,
  method: string,
  path: string,
  body?: object,
): Promise<Answer> {
  const answer = await page.evaluate(
    async ([verb, address, content]) => {
      const headers = { 'Content-Type': 'application/json' }
      const response = await fetch(address, { method: verb, headers, body: content })
      return { isDone: response.ok, text: await response.text() }
    },
    [method, path, body && JSON.stringify(body)] as const,
  )
  if (!answer.isDone) throw new Error(`${method} ${path} answered: ${answer.text}`)
  return (answer.text ? JSON.parse(answer.text) : undefined) as Answer
}
