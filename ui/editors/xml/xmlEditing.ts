import { type FocusEvent, type RefObject, useState } from 'react'
import type { Remove } from '../../core/dialogs/useRemoval.ts'
import {
  holdsMore,
  type XmlAttribute,
  type XmlNamespace,
  type XmlNode,
} from '../../model/xml/xmlNode.ts'
import type { Change } from '../editing.ts'

type XmlEdit = (roots: readonly XmlNode[]) => readonly XmlNode[]

/** What the rows of one editor share. It keeps its identity, so that untouched nodes are skipped. */
export interface XmlEditing {
  readonly edit: (edit: XmlEdit) => void
  /** An edit that adds the row `id`, which gets the focus. */
  readonly add: (id: string, edit: XmlEdit) => void
  readonly isJustAdded: (id: string) => boolean
  /** An edit that removes the row of a node or a part; the focus goes to the row above it. */
  readonly remove: (row: XmlNode | XmlNamespace | XmlAttribute, edit: XmlEdit) => void
  /** Makes a row the one being edited; `release` is called when another takes its place. */
  readonly choose: (release: () => void) => void
}

export function createXmlEditing(
  change: Change<readonly XmlNode[]>,
  frame: RefObject<HTMLElement | null>,
  remove: Remove,
): XmlEditing {
  let releaseChosen: (() => void) | undefined
  let addedId = ''
  const mainFields = () => [
    ...(frame.current?.querySelectorAll<HTMLElement>('[data-xml-focus]') ?? []),
  ]
  const placeOf = (id: string) => mainFields().findIndex(({ dataset }) => dataset.xmlFocus === id)

  return {
    edit: change,
    add(id, edit) {
      addedId = id
      change(edit)
      queueMicrotask(() => {
        const field = mainFields()[placeOf(id)]
        field?.focus()
        // The name it was given is there to be typed over.
        if (field instanceof HTMLInputElement) field.select()
      })
    },
    isJustAdded: (id) => id === addedId,
    remove(row, edit) {
      const held = 'children' in row && holdsMore(row) ? row.name.trim() || '-' : null
      void remove(held, () => {
        const above = Math.max(placeOf(row.id) - 1, 0)
        change(edit)
        queueMicrotask(() => mainFields()[above]?.focus())
      })
    },
    choose(release) {
      releaseChosen?.()
      releaseChosen = release
    },
  }
}

/**
 * Whether a node is the one being edited, and the handlers that make it so. That opens and closes a
 * line of buttons, so it waits for the end of a press and outlasts the focus: what is pressed next
 * must not move away from under the pointer.
 */
export function useCurrentNode(editing: XmlEditing) {
  const [isCurrent, setCurrent] = useState(false)
  function take() {
    if (isCurrent) return
    editing.choose(() => setCurrent(false))
    setCurrent(true)
  }
  const handlers = {
    onClick: take,
    onKeyDown: take,
    onFocus({ currentTarget }: FocusEvent<HTMLElement>) {
      if (!currentTarget.matches(':active:hover')) take()
    },
  }
  return [isCurrent, handlers] as const
}
