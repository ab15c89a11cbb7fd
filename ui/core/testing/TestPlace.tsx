import { type ReactNode, useState } from 'react'
import { AtPlace, type OpenRequest, type PlacesOffer } from '../screens/place.tsx'
import type { RecentWorkRestore } from '../screens/recentWork.ts'

/** The frame asks for this; another number asks again. */
export function asking(restore: RecentWorkRestore, key = 1): OpenRequest {
  return { key, place: 'dashboard', restore, targetKey: null }
}

type Heard = Partial<Pick<PlacesOffer, 'onShown' | 'onLost'>>

/** As the frame: hands a request over until it is carried out, and hears what is shown. */
export function TestPlace({
  request = null,
  onShown = () => {},
  onLost = () => {},
  children,
}: Heard & { readonly request?: OpenRequest | null; readonly children: ReactNode }) {
  const [openedKey, setOpenedKey] = useState(0)
  const places: PlacesOffer = {
    request: request && request.key > openedKey ? request : null,
    onOpened: setOpenedKey,
    onShown,
    onLost,
    returnToText: () => false,
  }
  return (
    <AtPlace place="dashboard" places={places}>
      {children}
    </AtPlace>
  )
}

/** What was reported, without the reports that nothing is shown. */
export function targetKeysOf(onShown: { readonly mock: { readonly calls: unknown[][] } }) {
  const reports = onShown.mock.calls.map(([, report]) => report as { targetKey: string } | null)
  return reports.flatMap((report) => report?.targetKey ?? [])
}
