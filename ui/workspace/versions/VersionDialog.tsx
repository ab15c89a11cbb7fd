/*
 * Draws a version list beside a comparison and puts each action behind a confirmation. The
 * caller's `versions` holds the list, the selection, the base and their details; the dialog itself
 * keeps just the opening of the confirmation and the action channel. A footer button goes through
 * `ask`, the confirmation through `channel.run` into `carryOut`, and messages end up in the status
 * line. While an action runs, `select` ignores clicks and the footer buttons are disabled, so the
 * version being acted on stays the selected one.
 */
import { type ReactNode, useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { Button } from '../../core/components/Button.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { SelectField } from '../../core/components/SelectField.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { errorText } from '../../core/errorText.ts'
import { isOvertaken } from '../../core/http/isOvertaken.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../core/message.ts'
import { useActionChannel } from '../../core/state/useActionChannel.ts'
import type { Loaded } from '../../core/state/useLoaded.ts'
import {
  type Numbered,
  VersionFrame,
  VersionList,
  type VersionListItem,
  VersionNote,
} from '../../editors/comparison/VersionFrame.tsx'
import { Confirmation, ConfirmationSlot } from './Confirmation.tsx'
import type { Versions } from './useVersions.ts'
import type { Impact, VersionAction } from './versionActions.ts'
import './VersionDialog.css'

/** The Korean texts in which the dialogs of documents and categories differ. */
export interface VersionDialogTexts {
  readonly label: string
  readonly eyebrow: string
  readonly description: string
  readonly close: string
  readonly list: string
  readonly noVersions: string
  readonly listFailure: string
  readonly detailFailure: string
  readonly base: string
  readonly notes: readonly string[]
}

interface ComparisonProps<Entry, Detail> {
  readonly texts: VersionDialogTexts
  readonly versions: Versions<Entry, Detail>
  /**
   * `previous` is null when the selected version has no base, not while the base is still loading.
   */
  readonly renderDiff: (current: Detail, previous: Detail | null) => ReactNode
}

interface VersionDialogProps<Entry, Detail> extends ComparisonProps<Entry, Detail> {
  readonly title: string
  readonly listWidth?: string
  readonly toItem: (version: Entry) => VersionListItem
  /** At the far end of the base selector's line. */
  readonly barNote?: string
  /** The last one is the primary one. */
  readonly actions: readonly VersionAction[]
  readonly onClose: () => void
}

/** Each opening has a number, so that it reads the impact anew. A closed one still slides away. */
interface Opening {
  /**
   * A name and not the action itself, so that each render looks up the current action with its
   * current texts and `run`.
   */
  readonly action: VersionAction['name']
  readonly count: number
  readonly isOpen: boolean
}

/** Compares the versions of a document or category, and confirms what is done with one of them. */
export function VersionDialog<Entry extends Numbered, Detail>({
  title,
  listWidth,
  texts,
  versions,
  toItem,
  barNote,
  renderDiff,
  actions,
  onClose,
}: VersionDialogProps<Entry, Detail>) {
  const t = useTranslator()
  const { list, selected, detail, base } = versions
  const channel = useActionChannel<VersionAction['name']>(null)
  const isBusy = channel.running !== null
  const closeButton = useRef<HTMLButtonElement>(null)

  const [opening, setOpening] = useState<Opening | null>(null)
  // A running action counts even after `carryOut` has closed the opening, so the slot stays open
  // and the action buttons stay disabled until the channel is idle.
  const isConfirming = isBusy || opening?.isOpen === true
  // Still found after the opening is closed, because closing keeps the name; otherwise the
  // confirmation would vanish before it has slid away.
  const asked = actions.find(({ name }) => name === opening?.action)
  const ask = ({ name }: VersionAction) => {
    channel.clearMessage()
    // The count is the key of the confirmation. Cancelling opening 1 and asking for the same
    // action again gives 2, which mounts a new one.
    setOpening({ action: name, count: (opening?.count ?? 0) + 1, isOpen: true })
  }
  const endConfirmation = () => setOpening((last) => last && { ...last, isOpen: false })

  const select = (id: Id) => {
    // Choosing the selected version again must do nothing: `versions.select` drops the chosen
    // base, so a stray click would put the comparison back to the default base.
    if (isBusy || id === selected?.id) return
    versions.select(id)
    channel.clearMessage()
    // The open question names the version selected before, so it must not stay up for the new one.
    endConfirmation()
  }
  // `shown` is the impact the user had in view when confirming. It is handed on to `run`, so that
  // the action can hold to what was agreed and not to newer figures.
  const carryOut = async (action: VersionAction, version: Entry, shown: Impact | null) => {
    try {
      const outcome = await action.run(version, shown)
      // A null outcome leaves the confirmation open, as when the user declines to lose unsaved
      // edits during a restore.
      if (outcome) endConfirmation()
      return outcome ?? NO_MESSAGE
    } catch (failure) {
      // A colleague has saved since: without that version in the list, every try is refused.
      if (isOvertaken(failure)) {
        list.reload()
        // Its figures are out of date, too.
        if (action.impact) endConfirmation()
      }
      // Thrown on in every case, so that `channel.run` still sees the failure and can use the
      // action's `failureText`.
      throw failure
    }
  }

  // What the last action said comes before the state of the list. `ask` and `select` clear it, and
  // the list's message shows again.
  const message = channel.message.text ? channel.message : listMessage(versions, texts)
  return (
    <VersionFrame
      title={title}
      label={t(texts.label)}
      eyebrow={t(texts.eyebrow)}
      description={t(texts.description)}
      status={<StatusLine tone={message.tone}>{t(message.text)}</StatusLine>}
      closeLabel={t(texts.close)}
      {...{ isBusy, onClose, listWidth }}
      list={
        <VersionList
          title={t(texts.list)}
          items={list.value.map(toItem)}
          isLoading={list.isLoading && !list.isLoaded}
          emptyText={list.isLoaded ? t(texts.noVersions) : ''}
          selectedId={selected?.id}
          onSelect={select}
        />
      }
      bar={
        selected && (
          <>
            <BaseSelector label={t(texts.base)} versions={versions} />
            {barNote}
          </>
        )
      }
      comparisonKey={`${selected?.id} ${base?.id}`}
      confirmation={
        <ConfirmationSlot isOpen={isConfirming} lastFocus={closeButton}>
          {asked && selected && (
            <Confirmation
              key={opening?.count}
              action={asked}
              versionNumber={selected.versionNumber}
              isBusy={isBusy}
              onCancel={endConfirmation}
              onConfirm={(shown) =>
                void channel.run(
                  asked.name,
                  () => carryOut(asked, selected, shown),
                  asked.failureText,
                )
              }
            />
          )}
        </ConfirmationSlot>
      }
      footer={
        <>
          <div className="review-footer-notes">
            {texts.notes.map((note) => (
              <p key={note}>{t(note)}</p>
            ))}
          </div>
          <Button ref={closeButton} kind="ghost" size="md" disabled={isBusy} onClick={onClose}>
            {t('닫기')}
          </Button>
          {actions.map((action) => (
            <Button
              key={action.name}
              kind={action === actions.at(-1) ? 'primary' : 'default'}
              size="md"
              disabled={!action.isOffered || !detail.value || isConfirming}
              title={action.obstacle}
              onClick={() => ask(action)}
            >
              {channel.running === action.name ? action.busyLabel : action.label}
            </Button>
          ))}
        </>
      }
    >
      <Comparison {...{ texts, versions, renderDiff }} />
    </VersionFrame>
  )
}

function listMessage<Entry, Detail>(
  { list, isMissing }: Versions<Entry, Detail>,
  texts: VersionDialogTexts,
): Message {
  // `isMissing` waits for the list to load, so this does not flash up during loading. If version
  // 12 is asked for and the list holds 9 and 8, nothing is selected and the user is told to pick
  // one.
  if (isMissing) {
    return failed('요청한 버전을 찾을 수 없습니다. 버전 목록에서 다른 버전을 선택해 주세요.')
  }
  // Empty while the list loads and when it has entries; a failed load is reported by `Comparison`
  // instead.
  return muted(list.isLoaded && list.value.length === 0 ? texts.noVersions : '')
}

function BaseSelector({
  label,
  versions: { bases, base, selectBase },
}: {
  readonly label: string
  readonly versions: Pick<Versions<Numbered, unknown>, 'bases' | 'base' | 'selectBase'>
}) {
  const t = useTranslator()
  // The select field works with strings, so ids are converted on the way in and back. A base with
  // id 40 and number 3 becomes value '40' with label 'v3', and choosing it calls `selectBase(40)`.
  const options = bases.map(({ id, versionNumber }) => ({
    value: String(id),
    label: `v${versionNumber}`,
  }))
  // Without a base, one fixed option stands in and the field is disabled, so no id can be chosen
  // that is not in `bases`.
  return (
    <SelectField
      label={t('비교 기준')}
      aria-label={label}
      className="review-base"
      size="sm"
      options={base ? options : [{ value: '', label: t('신규 상태') }]}
      value={String(base?.id ?? '')}
      disabled={!base}
      onChange={(id) => selectBase(Number(id))}
    />
  )
}

function Comparison<Entry, Detail>({
  texts,
  versions: { list, selected, detail, base, baseDetail },
  renderDiff,
}: ComparisonProps<Entry, Detail>) {
  const t = useTranslator()
  // Called once a value is known to be absent: what is not loading any more must then have failed,
  // and gets a panel that can reload that one part.
  const missing = <Value,>(loaded: Loaded<Value>, loadingText: string, failureText: string) =>
    loaded.isLoading ? (
      <Skeleton label={loadingText} />
    ) : (
      <ErrorPanel message={t(errorText(loaded.failure, failureText))} onReload={loaded.reload} />
    )

  const loadingText = t('버전 상세를 불러오는 중입니다.')
  // The order of these checks matters: without the list there is no selection, and without a
  // selection no detail is asked for.
  if (!list.isLoaded) return missing(list, loadingText, texts.listFailure)
  if (!selected) {
    return <VersionNote>{t('왼쪽에서 버전을 선택하면 상세가 표시됩니다.')}</VersionNote>
  }
  if (!detail.value) return missing(detail, loadingText, texts.detailFailure)
  // A base that has not arrived must not pass as null, or the diff would treat the version as
  // having no predecessor.
  if (base && !baseDetail.value) {
    return missing(
      baseDetail,
      t('비교 기준 버전을 불러오는 중입니다.'),
      '비교 기준 버전을 불러오지 못했습니다.',
    )
  }
  return renderDiff(detail.value, baseDetail.value)
}
