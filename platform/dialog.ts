import type { MessageBoxOptions } from 'electron'
import { isObserved, nextAnswer, report } from './observer.ts'

export const dialog = {
  showErrorBox(title: string, message: string): void {
    ask({ title, message })
  },
}

function ask(options: MessageBoxOptions): number {
  if (isObserved) {
    report({ kind: 'question', title: options.title ?? '', message: options.message })
    return Number(nextAnswer() ?? options.cancelId ?? 0)
  }
  console.log(options)
  return 0
}
