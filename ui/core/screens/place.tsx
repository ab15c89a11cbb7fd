import { createContext, type ReactNode } from 'react'
import type { AppMenuId } from '../../../contract/menus.ts'
import type { RecentWorkReport, RecentWorkRestore } from './recentWork.ts'
import { useSteadyInputs } from './steadyInputs.tsx'

export type PageId = `page:${number}`

/** Where something can be open: a documents page, or the screen of another menu. */
export type Place = PageId | AppMenuId

/** A command: whoever has carried it out says so, and it is gone. */
export interface OpenRequest {
  readonly key: number
  readonly place: Place
  readonly restore: RecentWorkRestore
  /** Null for what has no tab yet, and so may still have to arrive. */
  readonly targetKey: string | null
}

/** Why a target can't be shown any more. */
export type Loss = 'deleted' | 'refused'

/** What the frame hears from the places, and what it asks of one of them. */
export interface PlacesOffer {
  readonly request: OpenRequest | null
  readonly onOpened: (requestKey: number) => void
  readonly onShown: (place: Place, report: RecentWorkReport | null) => void
  /**
   * The place has found out that a target is lost which it shows, or to which a tab of its menu leads. Null ends the
   * loss of what it shows.
   */
  readonly onLost: (place: Place, targetKey: string, loss: Loss | null) => void
  /** True when another place holds unsaved text of the target, which is then on the screen in its stead. */
  readonly returnToText: (place: Place, targetKey: string) => boolean
}

interface PlaceOffer extends Pick<PlacesOffer, 'request' | 'onOpened'> {
  readonly onShown: (report: RecentWorkReport | null) => void
  readonly onLost: (targetKey: string, loss: Loss | null) => void
  readonly returnToText: (targetKey: string) => boolean
}

const doNothing = () => {}

/** Screens take part through `useReopening`. Without a frame nobody asks and nobody listens. */
export const PlaceContext = createContext<PlaceOffer>({
  request: null,
  onOpened: doNothing,
  onShown: doNothing,
  onLost: doNothing,
  returnToText: () => false,
})

/** Makes its content the content of the place. */
export function AtPlace({
  place,
  places,
  children,
}: {
  readonly place: Place
  readonly places: PlacesOffer
  readonly children: ReactNode
}) {
  const offer = useSteadyInputs<PlaceOffer>({
    request: places.request?.place === place ? places.request : null,
    onOpened: places.onOpened,
    onShown: (report) => places.onShown(place, report),
    onLost: (targetKey, loss) => places.onLost(place, targetKey, loss),
    returnToText: (targetKey) => places.returnToText(place, targetKey),
  })
  return <PlaceContext value={offer}>{children}</PlaceContext>
}
