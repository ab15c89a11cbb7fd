import { memo, useCallback, useRef } from 'react'
import { ErrorBoundary } from '../../core/components/ErrorBoundary.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { OpenDialogContext } from '../../core/dialogs/DialogPortal.tsx'
import { useContentMotion } from '../../core/display/useContentMotion.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { muted } from '../../core/message.ts'
import type { DocsSidebarMode } from '../../core/screens/recentWork.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { useLingering } from '../../core/state/useLingering.ts'
import { useMessageAbout } from '../../core/state/useMessageAbout.ts'
import { bylineOf } from '../drafts/authors.ts'
import { HeaderActions } from '../header/HeaderActions.tsx'
import { hasPendingOwnReview, headerActions } from '../header/headerActions.ts'
import { useLists } from '../lists/WorkspaceLists.tsx'
import { noteOpenDialog, type Page } from '../page/page.ts'
import { isDraft, isOpened, type Opened, type PageState } from '../page/pageState.ts'
import type { Rights } from '../page/rights.ts'
import { CategoryView } from './CategoryView.tsx'
import { DocumentView } from './DocumentView.tsx'
import {
  useCaretKeeper,
  useFocusForNew,
  useFocusKeeper,
  useInertFormer,
  useScrollKeeper,
} from './keepingPlace.ts'
import { WorkAreaNotice } from './WorkAreaNotice.tsx'
import './WorkArea.css'

interface WorkAreaProps {
  readonly page: Page
  readonly state: PageState
  readonly mode: DocsSidebarMode
  readonly rights: Rights
  readonly isUnsaved: boolean
}

/** The former view stays until the next one is there: no empty area is drawn between. */
export function WorkArea(props: WorkAreaProps) {
  const next = props.state.open
  const shown = useLingering(props, next.kind === 'loading' && next.keepsFormer)
  const { open, turn } = shown.state
  const motion = useContentMotion(`${turn}:${open.kind}`, 'ui-detail-children-enter')
  const area = useRef<HTMLDivElement>(null)
  const formKey = isOpened(open) ? open.formKey : 0
  useScrollKeeper(area, `${turn}:${isOpened(open) && open.mode}`, formKey)
  useInertFormer(area, shown !== props)
  useCaretKeeper(area, formKey)
  useFocusKeeper(
    area,
    isOpened(open) ? `${turn}:${open.mode}:${isDraft(open) && open.record.status}` : null,
  )
  useFocusForNew(area, turn, isOpened(open) && open.isNew === true)
  const { page } = props
  const noteDialog = useCallback(() => noteOpenDialog(page), [page])
  return (
    <div ref={area} className={joinClassNames('docs-work-area', motion)}>
      <OpenDialogContext value={noteDialog}>
        {(shown === props ? [props] : [shown, props]).map((view) => (
          <ErrorBoundary key={view.state.turn}>
            <View {...view} />
          </ErrorBoundary>
        ))}
      </OpenDialogContext>
    </div>
  )
}

function View(props: WorkAreaProps) {
  const { page, state, mode, rights } = props
  const { open, navigation } = state
  if (isOpened(open)) return <OpenedView {...props} open={open} />
  return <WorkAreaNotice {...{ page, mode, rights, open, navigation }} />
}

const UNSAVED = muted('저장하지 않은 변경사항이 있습니다.')

const OpenedView = memo(function OpenedView(props: WorkAreaProps & { readonly open: Opened }) {
  useAppLanguage()
  const { page, state, open, rights, isUnsaved } = props
  const { user, workspace } = useScreenContext()
  const items = headerActions(open, {
    isTeam: workspace.scope === 'TEAM',
    rights,
    isUnsaved,
    hasPendingOwnReview: hasPendingOwnReview(open, useLists(), user.username),
  })
  const actions = <HeaderActions page={page} items={items} busy={state.busy} />
  // The form is replaced when somebody else changed what is shown.
  const status = isDraft(open) ? open.record.status : ''
  const byline = isDraft(open) ? bylineOf(open.record, user.username) : ''
  const told = useMessageAbout(state.message, `${state.turn} ${open.formKey} ${status}`)
  // A deletion leaves it unsaved. Who typed during a save reads that it is done until they go on.
  const message = useMessageAbout(told, isUnsaved ? open.form : null)
  if (open.kind === 'category' || open.kind === 'category-draft') {
    return <CategoryView {...{ page, open, rights, isUnsaved, byline, message, actions }} />
  }
  const mustRemind = isUnsaved && open.mode === 'view' && message.tone !== 'error'
  return (
    <DocumentView {...{ page, open, byline, actions }} message={mustRemind ? UNSAVED : message} />
  )
})
