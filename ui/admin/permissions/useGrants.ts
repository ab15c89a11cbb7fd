import { useState } from 'react'
import { useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import { errorText } from '../../core/errorText.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../core/message.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import { type Changes, type Ticks, withTicks } from './changes.ts'

/** Where one set of grants is kept. */
export interface GrantSource<Stored, Row, Right extends string> {
  readonly key: string
  readonly read: () => Promise<Stored>
  readonly write: (stored: Stored, changes: Changes<Row, Right>) => Promise<Stored>
  /** Korean source texts. */
  readonly texts: { readonly saved: string; readonly notSaved: string; readonly notRead: string }
}

export type Grants<Stored, Row, Right extends string> = ReturnType<
  typeof useGrants<Stored, Row, Right>
>

/** A set of grants, its unsaved ticks and their save. Whoever changes the source discards first. */
export function useGrants<Stored, Row, Right extends string>(
  source: GrantSource<Stored, Row, Right> | null,
  onSavingChange: (isSaving: boolean) => void,
) {
  const key = source?.key ?? null
  const loaded = useLoaded<Stored | null>(key, async () => source?.read() ?? null, null)
  const [changes, setChanges] = useState<Changes<Row, Right>>(new Map())
  const [told, setTold] = useState({ key, message: NO_MESSAGE })
  const [isSaving, setSaving] = useState(false)
  useUnsaved(changes.size > 0, 'screen')
  const tell = (message: Message) => setTold({ key, message })
  const clearMessage = () => tell(NO_MESSAGE)
  const discard = () => {
    setChanges(new Map())
    clearMessage()
  }

  const save = async () => {
    if (!source || isSaving || changes.size === 0) return
    setSaving(true)
    onSavingChange(true)
    clearMessage()
    try {
      loaded.replace(await source.write(await source.read(), changes))
      setChanges(new Map())
      tell(muted(source.texts.saved))
    } catch (failure) {
      tell(failed(errorText(failure, source.texts.notSaved)))
    }
    setSaving(false)
    onSavingChange(false)
  }

  const hasFailed = source && loaded.failure && !loaded.isLoading
  return {
    set: loaded.value,
    /** Why it could not be read, or empty. */
    failure: hasFailed ? errorText(loaded.failure, source.texts.notRead) : '',
    reload: loaded.reload,
    changes,
    tick: (row: Row, stored: Readonly<Record<Right, boolean>>, ticks: Ticks<Right>) =>
      setChanges((current) => withTicks(current, row, stored, ticks)),
    discard,
    isSaving,
    save,
    message: told.key === key ? told.message : NO_MESSAGE,
    clearMessage,
  }
}
