import { useState, useSyncExternalStore } from 'react'
import { getCurrentDecision, subscribeDecisions } from '../core/dialogs/decisionQueue.ts'
import { useLateComponent } from '../core/state/useLateComponent.ts'

export async function loadDecisionDialogHost() {
  return (await import('../core/dialogs/DecisionDialogHost.tsx')).DecisionDialogHost
}

/** Most visitors of a public page are never asked anything: the dialogs come with the first question. */
export function LateDecisionDialogHost() {
  const decision = useSyncExternalStore(subscribeDecisions, getCurrentDecision, getCurrentDecision)
  const isAsked = decision !== null
  const [wasAsked, setWasAsked] = useState(false)
  if (isAsked && !wasAsked) setWasAsked(true)
  return wasAsked && <Host />
}

function Host() {
  const { Component } = useLateComponent<object>(loadDecisionDialogHost)
  return Component && <Component />
}
