import type { ComponentProps, ComponentType, Ref } from 'react'
import type {
  InterfaceHeaderRow,
  InterfaceMappingRow,
  InterfaceSpecContent,
} from '../../model/interface/content.ts'
import type { Change } from '../editing.ts'

/** All that makes the workspace editable. It is handed in, so that a reader loads none of it. */
export interface InterfaceEditing {
  readonly controls: InterfaceControls
  readonly change: Change<InterfaceSpecContent>
  readonly changeDescription: (description: string) => void
  readonly headers: RowsEditing<InterfaceHeaderRow>
  readonly request: RowsEditing<InterfaceMappingRow>
  readonly response: RowsEditing<InterfaceMappingRow>
}

/** What can be done in one table. It never changes its identity. */
export interface RowsEditing<Row> {
  readonly frame: ComponentProps<'div'>
  readonly addButton: Ref<HTMLButtonElement>
  readonly append: () => void
  readonly addChild: (parentId: string) => void
  readonly edit: (id: string, changes: Partial<Row>) => void
  readonly askToRemove: (id: string) => void
}

/** How values are drawn: as text, as fields, or against another version. */
export interface InterfaceControls {
  readonly Text: ComponentType<TextProps>
  readonly Type: ComponentType<TypeProps>
  readonly Flag: ComponentType<FlagProps>
  readonly Sample: ComponentType<ValueProps<string>>
}

export interface ValueProps<Value> {
  /** The accessible name of the field. */
  readonly label: string
  readonly value: Value
  /** That of another version, for controls that compare. */
  readonly previousValue?: Value
  readonly onChange: (value: Value) => void
}

export interface TypeProps extends ValueProps<string> {
  readonly isRequired: boolean
}

export interface TextProps extends ValueProps<string> {
  readonly placeholder: string
  /** The tooltip; a reader otherwise gets the value. */
  readonly title?: string
  readonly isCode?: boolean
  readonly isMultiline?: boolean
  /** It takes as many lines as it needs and breaks between its words. */
  readonly isName?: boolean
  readonly isUpperCase?: boolean
  readonly readOnly?: boolean
  /** Makes it a cell for the keys of its table. */
  readonly cell?: readonly [rowId: string, column: string]
}

export interface FlagProps extends ValueProps<boolean> {
  /** What a reader sees while it is not set. */
  readonly unsetText?: string
  /** Under a column head, which says what the box is for. */
  readonly isCell?: boolean
}
