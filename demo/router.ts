import type { AnswerOf, CallName, Calls, Sent } from '../contract/calls.ts'
import type { DemoRouteResult } from '../contract/demo.ts'
import { type AnswersTo, notOffered } from './calls/answersTo.ts'
import { documentCalls } from './calls/documents.ts'
import { draftCalls } from './calls/drafts.ts'
import { hostedCalls } from './calls/hosted.ts'
import { linkCalls } from './calls/links.ts'
import { peopleCalls } from './calls/people.ts'
import { sharingCalls } from './calls/sharing.ts'
import { store } from './store.ts'
import { WORKSPACE_ID } from './story/names.ts'

export const ANSWERS: AnswersTo<Calls> = {
  ...peopleCalls,
  ...documentCalls,
  ...draftCalls,
  ...sharingCalls,
  ...linkCalls,
  ...hostedCalls,
}

export function routeDemoRequest<Name extends CallName>(
  name: Name,
  sent: Sent<Name>,
  isDemoRoute: boolean,
): DemoRouteResult<AnswerOf<Name>> {
  if (!isDemoRoute && !isOnOwnLink(name, sent)) return { handled: false }
  if ('workspaceId' in sent && sent.workspaceId !== WORKSPACE_ID) notOffered()
  return { handled: true, payload: copyOf(ANSWERS[name](copyOf(sent))) }
}

/** The demo's own links open on any page, whatever their expiry and password. Invitations have tokens, too. */
function isOnOwnLink(name: CallName, sent: object): boolean {
  return (
    name in linkCalls &&
    'token' in sent &&
    store.publicLinks.some(({ token }) => token === sent.token)
  )
}

/** As if it had travelled: a screen may sort its answer in place, and goes on with what it sent. */
function copyOf<Value>(value: Value): Value {
  return value === undefined ? value : JSON.parse(JSON.stringify(value))
}
