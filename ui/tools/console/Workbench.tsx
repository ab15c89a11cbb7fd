import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'
import type { Id } from '../../../contract/api/common.ts'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import { useRemoval } from '../../core/dialogs/useRemoval.ts'
import { useContentMotion } from '../../core/display/useContentMotion.ts'
import { useScrollToCurrent } from '../../core/display/useScrollToCurrent.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { isWrittenIn } from '../../model/isWrittenIn.ts'
import { EndpointTestEmptyState } from './EndpointTestEmptyState.tsx'
import { OpenRequest } from './editor/OpenRequest.tsx'
import type { EditorTab } from './editor/RequestEditor.tsx'
import { RequestList } from './list/RequestList.tsx'
import { useRequestView } from './list/useRequestView.ts'
import {
  createEndpointRequest,
  type EndpointRequestRecord,
  requestName,
} from './requests/records.ts'
import type { RequestStore } from './requests/requestStore.ts'
import { useRun } from './run/useRun.ts'
import { type ConsoleInputs, useFrameWishes } from './useFrameWishes.ts'

interface WorkbenchProps {
  readonly store: RequestStore
  readonly workspaceId: Id
  readonly inputs: ConsoleInputs
}

/** The list of requests beside the one that is open. */
export function Workbench({ store, workspaceId, inputs }: WorkbenchProps) {
  const { navigate } = useScreenContext()
  const { requests, selectedId, isSaved, losingSecrets } = useSyncExternalStore(
    store.subscribe,
    store.read,
  )
  useUnsaved(!isSaved && requests.length > 0, 'screen')
  const selected = requests.find(({ id }) => id === selectedId)
  const view = useRequestView(requests, selectedId)
  const run = useRun(store, selectedId, workspaceId)
  const [tab, setTab] = useState<EditorTab>('params')
  const motion = useContentMotion(selectedId ?? '')
  const { rows, focusCurrentRow } = useCurrentRow(
    selectedId,
    view.search.query !== view.search.text,
  )

  useFrameWishes(inputs, {
    store,
    workspaceId,
    selected,
    onArrival(from) {
      view.reset()
      run.clear()
      setTab('params')
      if (from === 'document') focusCurrentRow()
    },
  })
  const addressField = useRef<HTMLInputElement>(null)
  const create = () => {
    flushSync(() => {
      store.add(createEndpointRequest(requests.length + 1))
      setTab('params')
    })
    addressField.current?.focus()
  }
  const remove = useRemoval()
  const removeRequest = useCallback(
    (id: string) => {
      const request = store.read().requests.find((one) => one.id === id)
      void remove(request && isFilled(request) ? requestName(request) : null, () => {
        store.remove(id)
        focusCurrentRow()
      })
    },
    [store, remove, focusCurrentRow],
  )

  return (
    <>
      <RequestList
        requests={requests}
        selectedId={selectedId}
        view={view}
        rowsRef={rows}
        onSelect={store.select}
        onRemove={removeRequest}
        onCreate={create}
      />
      <div className={joinClassNames('app-test', motion)}>
        {selected ? (
          <OpenRequest
            key={selected.id}
            request={selected}
            change={(edit) => store.change(selected.id, edit)}
            {...{ workspaceId, isSaved, run, tab, addressField }}
            losesSecrets={losingSecrets.includes(selected.id)}
            onTabChange={setTab}
          />
        ) : (
          <EndpointTestEmptyState onCreate={create} onOpenDocuments={() => navigate('docs')} />
        )}
      </div>
    </>
  )
}

/** With more than the title, which stands in its row. */
function isFilled(request: EndpointRequestRecord): boolean {
  const { title, updatedAt } = request
  return isWrittenIn(request, { ...createEndpointRequest(0), title, updatedAt })
}

/** Keeps the selected row in sight. The focus goes to it, or else to the list, once that is drawn. */
function useCurrentRow(selectedId: string | null, isListBehind: boolean) {
  const rows = useRef<HTMLDivElement>(null)
  const [wantsFocus, setWantsFocus] = useState(false)
  useScrollToCurrent(rows, selectedId)
  useEffect(() => {
    if (!wantsFocus || isListBehind) return
    setWantsFocus(false)
    const row = rows.current?.querySelector<HTMLElement>('[aria-current]') ?? rows.current
    row?.focus({ preventScroll: true })
  }, [wantsFocus, isListBehind])
  return { rows, focusCurrentRow: useCallback(() => setWantsFocus(true), []) }
}
