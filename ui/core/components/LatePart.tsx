import type { ComponentType, ReactNode } from 'react'
import { type ComponentLoader, useLateComponent } from '../state/useLateComponent.ts'
import { FaultNotice } from './ErrorBoundary.tsx'

interface LatePartProps<Props> {
  readonly load: ComponentLoader<Props>
  /** In its place until it is there. */
  readonly waiting?: ReactNode
  readonly children: (Part: ComponentType<Props>) => ReactNode
}

/**
 * A part, a screen or a page whose script comes late. If it doesn't, its place says so, and it can be
 * fetched again there: thrown, the failure would take along what the user has not saved around it.
 */
export function LatePart<Props>({ load, waiting, children }: LatePartProps<Props>) {
  const { Component, hasFailed, retry } = useLateComponent(load)
  if (Component) return children(Component)
  return hasFailed ? <FaultNotice onRetry={retry} /> : waiting
}
