import { memo, useState } from 'react'
import type { AppMenuId } from '../../../contract/menus.ts'
import type { Screen } from '../../core/screens/announceScreen.ts'
import type { FrameOffer } from '../../core/screens/frameOffer.ts'
import { AtPlace } from '../../core/screens/place.tsx'
import { ScreenLayer } from '../../core/screens/ScreenLayer.tsx'
import { useSteadyInputs } from '../../core/screens/steadyInputs.tsx'
import { useLateComponent } from '../../core/state/useLateComponent.ts'

interface ScreenPlaceProps {
  readonly menu: AppMenuId
  readonly screen: Screen
  readonly frame: FrameOffer
  readonly isActive: boolean
}

/** Mounts a screen when it is first shown, and keeps it for as long as it has announced. */
export function ScreenPlace(props: ScreenPlaceProps) {
  const { screen, isActive } = props
  const [wasShown, setWasShown] = useState(isActive)
  if (isActive && !wasShown) setWasShown(true)
  const isMounted = isActive || (wasShown && screen.whileHidden !== 'unmounted')
  return isMounted && <MountedScreen {...props} />
}

function MountedScreen({ menu, screen, frame, isActive }: ScreenPlaceProps) {
  const inputs = useSteadyInputs(screen.inputs(frame))
  return (
    <ScreenLayer isActive={isActive} followsWhileHidden={screen.whileHidden === 'following'}>
      <AtPlace place={menu} places={frame.places}>
        <LoadedScreen screen={screen} inputs={inputs} />
      </AtPlace>
    </ScreenLayer>
  )
}

const LoadedScreen = memo(function LoadedScreen({
  screen,
  inputs,
}: {
  readonly screen: Screen
  readonly inputs: object
}) {
  const { Component, hasFailed, failure } = useLateComponent(screen.load)
  // Its error boundary tells of it, and lets the user try again.
  if (hasFailed) throw failure
  return Component && <Component {...inputs} />
})
