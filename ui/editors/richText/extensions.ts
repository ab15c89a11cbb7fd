import { type EditorOptions, Extension, type Extensions, PasteRule } from '@tiptap/core'
import { Code } from '@tiptap/extension-code'
import { Link } from '@tiptap/extension-link'
import { ListItem } from '@tiptap/extension-list'
import { TableKit } from '@tiptap/extension-table'
import { TextAlign } from '@tiptap/extension-text-align'
import { TextStyle } from '@tiptap/extension-text-style'
import { Placeholder } from '@tiptap/extensions'
import { StarterKit } from '@tiptap/starter-kit'
import { guideFontSizeBucket, guideFontSizeCss } from '../../model/guide/guideFormat.ts'
import { becomesLink, isWrittenAsLink, showsUrl } from './linkUrl.ts'
import { pasteAsOwnStep } from './pasting.ts'
import { pauseInSyllable } from './pauseInSyllable.ts'
import { numberedList, signsOnce } from './typedSigns.ts'

/** Exactly the guide format: what the editor could not hold would be lost at the first key. */
export function createGuideEditorExtensions(allowTables: boolean): Extensions {
  return [
    StarterKit.configure({
      heading: { levels: [1, 2, 3] },
      dropcursor: { color: 'var(--app-accent)', width: 2 },
      strike: false,
      trailingNode: false,
      code: false,
      link: false,
      listItem: false,
      orderedList: false,
    }),
    // Other marks may stand around code, but a guide keeps none inside it.
    Code.extend({ excludes: '', priority: 10 }),
    ListItem.extend({ content: 'block+' }),
    guideLink.configure({
      openOnClick: false,
      defaultProtocol: 'https',
      HTMLAttributes: { target: '_blank', rel: 'noreferrer' },
      // The only guard for pasted HTML that claims to come from the editor itself.
      isAllowedUri: isWrittenAsLink,
      shouldAutoLink: becomesLink,
    }),
    numberedList,
    signsOnce,
    TextStyle,
    guideFontSize,
    TextAlign.configure({
      types: ['paragraph', 'heading', 'bulletList', 'orderedList', 'blockquote', 'codeBlock'],
      alignments: ['left', 'center', 'right'],
    }),
    // It only marks the empty editor. The text comes from the styles, and so follows the language.
    Placeholder.configure({ placeholder: '' }),
    pasteAsOwnStep,
    pauseInSyllable,
    ...(allowTables ? [TableKit.configure({ table: { resizable: false } })] : []),
  ]
}

/** Whose typed or pasted signs are read. Stars and underscores stay: they stand in names and queries. */
export const SHORTCUTS: Pick<EditorOptions, 'enableInputRules' | 'enablePasteRules'> = {
  enableInputRules: [
    'signsOnce',
    'heading',
    'bulletList',
    'orderedList',
    'blockquote',
    'codeBlock',
    'horizontalRule',
    'code',
  ],
  enablePasteRules: ['link', 'code'],
}

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    guideFontSize: {
      setGuideFontSize: (cssSize: string) => ReturnType
      unsetGuideFontSize: () => ReturnType
    }
  }
}

/** The library leads pasted text that is an address there, also where it only shortens that of its link. */
const guideLink = Link.extend({
  addPasteRules() {
    const rules = this.parent?.() ?? []
    return rules.map(
      ({ find, handler }) =>
        new PasteRule({
          find,
          handler: (pasted) => {
            const { state, range, match, pasteEvent, dropEvent } = pasted
            const marks = state.doc.nodeAt(range.from)?.marks ?? []
            const href = this.type.isInSet(marks)?.attrs.href ?? ''
            // Plain text takes over the link around it.
            const isOwn = [pasteEvent?.clipboardData, dropEvent?.dataTransfer].some((data) =>
              data?.types.includes('text/html'),
            )
            if (isOwn && showsUrl(match[0], href)) match.data = { href }
            return handler(pasted)
          },
        }),
    )
  },
})

/** The size steps of a guide; any other size is read as the nearest step. */
const guideFontSize = Extension.create({
  name: 'guideFontSize',
  addGlobalAttributes: () => [
    {
      types: ['textStyle'],
      attributes: {
        fontSize: {
          default: null,
          parseHTML: ({ style }) => guideFontSizeCss(guideFontSizeBucket(style.fontSize)),
          renderHTML: ({ fontSize }) => (fontSize ? { style: `font-size: ${fontSize}` } : {}),
        },
      },
    },
  ],
  addCommands: () => ({
    setGuideFontSize:
      (fontSize) =>
      ({ commands }) =>
        commands.setMark('textStyle', { fontSize }),
    // The size is all that the mark holds.
    unsetGuideFontSize:
      () =>
      ({ commands }) =>
        commands.unsetMark('textStyle'),
  }),
})
