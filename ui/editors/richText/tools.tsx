import type { ChainedCommands } from '@tiptap/core'
import type { ReactNode } from 'react'
import { translate } from '../../core/language/translate.ts'
import type { GuideEditorToolbarState } from './toolbarState.ts'

/** A button of the toolbar. */
export interface Tool {
  readonly label: ReactNode
  /** Tooltip and accessible name. */
  readonly title: string
  /** Only tools that switch something on and off have it. */
  readonly active?: boolean
  readonly disabled?: boolean
  readonly command: (chain: ChainedCommands) => ChainedCommands
}

export function markTools(state: GuideEditorToolbarState): Tool[] {
  return [
    {
      label: <b>B</b>,
      title: translate('굵게'),
      active: state.bold,
      command: (chain) => chain.toggleBold(),
    },
    {
      label: <i>I</i>,
      title: translate('기울임'),
      active: state.italic,
      command: (chain) => chain.toggleItalic(),
    },
    {
      label: <u>U</u>,
      title: translate('밑줄'),
      active: state.underline,
      command: (chain) => chain.toggleUnderline(),
    },
    {
      label: '` `',
      title: translate('인라인 코드'),
      active: state.code,
      command: (chain) => chain.toggleCode(),
    },
  ]
}

export function tableTools(state: GuideEditorToolbarState): Tool[] {
  const insert: Tool = {
    label: translate('표 삽입'),
    title: translate(state.table ? '표 안에서는 새 표를 삽입할 수 없습니다.' : '3행 3열 표 삽입'),
    disabled: state.table,
    command: (chain) => chain.insertTable({ rows: 3, cols: 3, withHeaderRow: true }),
  }
  if (!state.table) return [insert]
  return [
    insert,
    worded('행 +', '아래에 행 추가', (chain) => chain.addRowAfter()),
    worded('행 −', '현재 행 삭제', (chain) => chain.deleteRow()),
    worded('열 +', '오른쪽에 열 추가', (chain) => chain.addColumnAfter()),
    worded('열 −', '현재 열 삭제', (chain) => chain.deleteColumn()),
    worded('헤더::one', '현재 행을 헤더로 전환', (chain) => chain.toggleHeaderRow()),
    worded('표 삭제', '현재 표 삭제', (chain) => chain.deleteTable()),
  ]
}

export function blockTools(state: GuideEditorToolbarState): Tool[] {
  const heading = (level: 1 | 2 | 3, title: string): Tool => ({
    label: `H${level}`,
    title: translate(title),
    active: state[`heading${level}`],
    command: (chain) => chain.toggleHeading({ level }),
  })
  return [
    worded('본문', '본문 스타일', (chain) => chain.setParagraph(), state.paragraph),
    heading(1, '제목 1'),
    heading(2, '제목 2'),
    heading(3, '제목 3'),
  ]
}

export function listTools(state: GuideEditorToolbarState): Tool[] {
  return [
    {
      label: '•',
      title: translate('불릿 목록'),
      active: state.bulletList,
      command: (chain) => chain.toggleBulletList(),
    },
    {
      label: '1.',
      title: translate('순번 목록'),
      active: state.orderedList,
      command: (chain) => chain.toggleOrderedList(),
    },
    {
      label: '❝',
      title: translate('인용문'),
      active: state.blockquote,
      command: (chain) => chain.toggleBlockquote(),
    },
    {
      label: '{}',
      title: translate('코드 블록'),
      active: state.codeBlock,
      command: (chain) => chain.toggleCodeBlock(),
    },
  ]
}

export function ruleTool(): Tool {
  return worded('구분선', '구분선', (chain) => chain.setHorizontalRule())
}

export function alignmentTools({ alignCenter, alignRight }: GuideEditorToolbarState): Tool[] {
  return [
    worded('좌', '왼쪽 정렬', (chain) => chain.unsetTextAlign(), !alignCenter && !alignRight),
    worded('중', '가운데 정렬', (chain) => chain.setTextAlign('center'), alignCenter),
    worded('우', '오른쪽 정렬', (chain) => chain.setTextAlign('right'), alignRight),
  ]
}

export function historyTools(state: GuideEditorToolbarState): Tool[] {
  return [
    {
      label: '↶',
      title: translate('실행 취소'),
      disabled: !state.canUndo,
      command: (chain) => chain.undo(),
    },
    {
      label: '↷',
      title: translate('다시 실행::edit'),
      disabled: !state.canRedo,
      command: (chain) => chain.redo(),
    },
  ]
}

function worded(label: string, title: string, command: Tool['command'], active?: boolean): Tool {
  return { label: translate(label), title: translate(title), active, command }
}
