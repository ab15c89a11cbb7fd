import type { BrowserWindow, ContextMenuParams, Menu, MenuItemConstructorOptions } from 'electron'
import { nativeText } from '../texts.ts'

/** What a right click offers wherever the page itself offers nothing. */
export function offerContextMenu(
  window: BrowserWindow,
  { buildFromTemplate }: Pick<typeof Menu, 'buildFromTemplate'>,
): void {
  window.webContents.on('context-menu', (_event, clicked) => {
    const template = contextMenuTemplate(clicked)
    if (template.length > 0) buildFromTemplate(template).popup({ window })
  })
}

type Clicked = Pick<ContextMenuParams, 'isEditable' | 'selectionText' | 'editFlags'>

/** Only what can be done there, in the order and with the words of the application menu. */
export function contextMenuTemplate({
  isEditable,
  selectionText,
  editFlags,
}: Clicked): MenuItemConstructorOptions[] {
  const hasSelection = selectionText.trim() !== ''
  const items = [
    { role: 'cut', text: '잘라내기', applies: isEditable && hasSelection && editFlags.canCut },
    { role: 'copy', text: '복사', applies: hasSelection && editFlags.canCopy },
    { role: 'paste', text: '붙여넣기', applies: isEditable && editFlags.canPaste },
    {
      role: 'selectAll',
      text: '모두 선택',
      applies: (isEditable || hasSelection) && editFlags.canSelectAll,
    },
  ] as const
  return items.flatMap(({ role, text, applies }) =>
    applies ? { role, label: nativeText(text) } : [],
  )
}
