import type { HostMessage, PageMessage, PreloadLaunch } from './messages.ts'
import { INTRODUCTION } from './messages.ts'
import { showNotification, withdrawNotification } from './notifications.ts'
import { watchPage } from './pageEvents.ts'
import { openPort } from './port.ts'

/** Runs in a world of its own, which page scripts cannot reach, and offers the preload what it needs. */

declare const tellHost: (message: string) => void

type EventListener = (event: object, ...values: readonly unknown[]) => void
type Preload = (require: () => object, process: PreloadLaunch) => void

interface Invocation {
  readonly resolve: (value: unknown) => void
  readonly reject: (error: Error) => void
}

const LONG_ANSWER = 500_000

const invocations = new Map<number, Invocation>()
const listeners = new Map<string, readonly EventListener[]>()
let lastId = 0
let arrived = ''

export function run(launch: PreloadLaunch, preload: Preload): void {
  // Embedded frames have no bridge.
  if (window !== window.top) return
  const node = document.createComment('')
  window.dispatchEvent(new FocusEvent(INTRODUCTION, { relatedTarget: node }))
  const defineGlobal = openPort({ node, own: 'preload', other: 'page', hasPlainValues: true })
  const contextBridge = {
    exposeInMainWorld: (name: string, api: object) =>
      defineGlobal(name, Object.keys(api), ...Object.values(api)),
  }
  defineGlobal('open', null, watchPage(tell))
  preload(() => ({ contextBridge, ipcRenderer }), launch)
}

export function receivePortion(portion: string, isLast: boolean): void {
  arrived += portion
  if (!isLast) return
  const text = arrived
  arrived = ''
  const message: HostMessage = JSON.parse(text)
  // A long answer holds the page again when it is handed on, so a frame may come between.
  if (message.kind === 'answer' && text.length > LONG_ANSWER) setTimeout(receive, 0, message)
  else receive(message)
}

function receive(message: HostMessage): void {
  switch (message.kind) {
    case 'event':
      for (const listener of listeners.get(message.channel) ?? []) {
        listener({ sender: ipcRenderer }, ...message.arguments)
      }
      break
    case 'answer':
      takeInvocation(message.id)?.resolve(message.value)
      break
    case 'failure':
      takeInvocation(message.id)?.reject(new Error(message.message))
      break
    case 'notify':
      showNotification(message, tell)
      break
    case 'withdraw':
      withdrawNotification(message.id)
  }
}

function takeInvocation(id: number): Invocation | undefined {
  const invocation = invocations.get(id)
  invocations.delete(id)
  return invocation
}

const ipcRenderer = {
  invoke(channel: string, ...values: readonly unknown[]): Promise<unknown> {
    lastId += 1
    const id = lastId
    return new Promise((resolve, reject) => {
      invocations.set(id, { resolve, reject })
      tell({ kind: 'invoke', id, channel, arguments: values, url: location.href })
    })
  },
  on(channel: string, listener: EventListener): void {
    listeners.set(channel, [...(listeners.get(channel) ?? []), listener])
  },
  removeListener(channel: string, listener: EventListener): void {
    const present = listeners.get(channel) ?? []
    const position = present.indexOf(listener)
    listeners.set(channel, position < 0 ? present : present.toSpliced(position, 1))
  },
}

function tell(message: PageMessage): void {
  tellHost(JSON.stringify(message))
}
