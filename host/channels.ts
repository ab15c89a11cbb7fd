import type { IpcMain, IpcMainInvokeEvent, WebContents } from 'electron'
import type { RequestAnswer, RequestChannel } from '../contract/bridge.ts'
import { failureMessage } from './errors.ts'
import { nativeText } from './texts.ts'
import { isAppPage } from './urls.ts'

/** One handler for each channel. What a page sends is unknown until the handler has checked it. */
export type ChannelHandlers = {
  readonly [Name in RequestChannel]: (
    argument: unknown,
    page: WebContents,
  ) => RequestAnswer<Name> | Promise<RequestAnswer<Name>>
}

/** How an answer crosses to the page; a failure travels as its bare message. */
export type ChannelReply = { readonly answer: unknown } | { readonly failure: string }

interface ChannelOptions {
  readonly ipcMain: Pick<IpcMain, 'handle'>
  readonly appOrigin: string
  readonly isKnownPage: (pageId: number) => boolean
}

/** Answers every channel of the bridge, but only to pages of the application in the host's own windows. */
export function installIpc(options: ChannelOptions, handlers: ChannelHandlers): void {
  for (const channel of Object.keys(handlers) as RequestChannel[]) {
    trustedHandler(options, channel, handlers[channel])
  }
}

function trustedHandler(
  { ipcMain, appOrigin, isKnownPage }: ChannelOptions,
  channel: RequestChannel,
  handler: (argument: unknown, page: WebContents) => unknown,
): void {
  ipcMain.handle(channel, async (event, argument: unknown): Promise<ChannelReply> => {
    try {
      if (!isTrusted(event)) throw new Error(nativeText('허용되지 않은 앱 요청입니다.'))
      return { answer: await handler(argument, event.sender) }
    } catch (error) {
      return { failure: failureMessage(error, String(error)) }
    }
  })

  function isTrusted({ sender, senderFrame }: IpcMainInvokeEvent): boolean {
    return (
      isKnownPage(sender.id) &&
      senderFrame !== null &&
      senderFrame === sender.mainFrame &&
      // The address of this moment: a page may have changed it in place.
      isAppPage(senderFrame.url, appOrigin)
    )
  }
}
