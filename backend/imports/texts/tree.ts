/** What an author wrote, whether in Markdown or in HTML. */
export type Block =
  | { readonly kind: 'paragraph'; readonly content: readonly Inline[] }
  | { readonly kind: 'heading'; readonly level: number; readonly content: readonly Inline[] }
  | {
      readonly kind: 'list'
      readonly firstNumber: number | null
      readonly items: readonly Blocks[]
    }
  | { readonly kind: 'quote'; readonly content: Blocks }
  | { readonly kind: 'code'; readonly text: string }
  /** Nothing made of this holds tables, so each row is a line: "a | b". */
  | { readonly kind: 'table'; readonly rows: readonly (readonly Inline[])[] }
  | { readonly kind: 'rule' }

export type Blocks = readonly Block[]

/** Blanks stand where they are shown: one between two words, none at the beginning of a line. */
export type Inline =
  | { readonly kind: 'text'; readonly text: string }
  | { readonly kind: 'code'; readonly text: string }
  | { readonly kind: 'lineBreak' }
  | { readonly kind: 'mark'; readonly mark: Mark; readonly content: readonly Inline[] }
  | { readonly kind: 'link'; readonly address: string; readonly content: readonly Inline[] }

export type Mark = 'strong' | 'em' | 'u'
