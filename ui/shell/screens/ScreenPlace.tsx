/*
 * Decides whether one screen is mounted, and gives it its inputs and its loaded component.
 * ScreenPlace settles the mounting, MountedScreen derives steady inputs from the frame and sets
 * the contexts around the screen, and LoadedScreen fetches the component and draws it.
 */
import { memo, useState } from 'react'
import type { AppMenuId } from '../../../contract/menus.ts'
import { LatePart } from '../../core/components/LatePart.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { LeftScreenContext } from '../../core/dialogs/unsavedWork.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Screen } from '../../core/screens/announceScreen.ts'
import type { FrameOffer } from '../../core/screens/frameOffer.ts'
import { AtPlace } from '../../core/screens/place.tsx'
import { ScreenLayer, type ScreenStage } from '../../core/screens/ScreenLayer.tsx'
import { useSteadyInputs } from '../../core/screens/steadyInputs.tsx'

interface ScreenPlaceProps extends ScreenStage {
  readonly menu: AppMenuId
  readonly screen: Screen
  readonly frame: FrameOffer
}

/** Mounts a screen when it is first shown, and keeps it for as long as it has announced. */
export function ScreenPlace(props: ScreenPlaceProps) {
  const { screen, isActive, isInSight } = props
  // Counts the openings: open, leave and open again gives 1, 1, 2. For an 'unmounted' screen the
  // count is the key, so the step to 2 drops the old state.
  const [stay, setStay] = useState({ isActive, visits: isActive ? 1 : 0 })
  // Set while rendering, so React draws again with the new count before any child sees the old
  // one; the comparison ends the loop.
  if (stay.isActive !== isActive) setStay({ isActive, visits: stay.visits + (isActive ? 1 : 0) })
  const isKept = screen.whileHidden !== 'unmounted'
  const isMounted = isActive || isInSight || (isKept && stay.visits > 0)
  // Whoever comes back before the next screen has taken over finds nothing of what was left behind, either.
  return isMounted && <MountedScreen key={isKept ? 0 : stay.visits} {...props} />
}

function MountedScreen({ menu, screen, frame, ...stage }: ScreenPlaceProps) {
  const inputs = useSteadyInputs(screen.inputs(frame))
  return (
    <ScreenLayer {...stage} followsWhileHidden={screen.whileHidden === 'following'}>
      <LeftScreenContext value={!stage.isActive}>
        <AtPlace place={menu} places={frame.places}>
          <LoadedScreen screen={screen} inputs={inputs} />
        </AtPlace>
      </LeftScreenContext>
    </ScreenLayer>
  )
}

/**
 * Memoized, so a new frame does not draw the screen as long as its inputs keep their identity.
 */
const LoadedScreen = memo(function LoadedScreen({
  screen,
  inputs,
}: {
  readonly screen: Screen
  readonly inputs: object
}) {
  const t = useTranslator()
  const waiting = <Skeleton label={t('불러오는 중')} isHeldBack isPage />
  return (
    <LatePart load={screen.load} waiting={waiting}>
      {(Component) => <Component {...inputs} />}
    </LatePart>
  )
})
