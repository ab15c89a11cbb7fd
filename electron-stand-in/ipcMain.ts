import type { WebContents } from './webContents.ts'

interface InvokeEvent {
  readonly sender: WebContents
  readonly senderFrame: WebContents['mainFrame']
}

type Handler = (event: InvokeEvent, ...values: readonly unknown[]) => unknown

const handlers = new Map<string, Handler>()

export const ipcMain = {
  handle(channel: string, handler: Handler): void {
    handlers.set(channel, handler)
  },
}

export async function invokeHandler(
  channel: string,
  event: InvokeEvent,
  values: readonly unknown[],
): Promise<unknown> {
  const handler = handlers.get(channel)
  if (!handler) throw new Error(`No handler registered for '${channel}'`)
  return await handler(event, ...values)
}
