import { expect, it } from 'vitest'
import type { Notification } from '../../../contract/api/notifications.ts'
import { aNotification } from '../../core/testing/records.ts'
import { NotificationRevisionTracker } from './revisionTracker.ts'

const ids = (list: readonly Notification[]) => list.map(({ id }) => id)

it('announces what arrives after the first list, once, and again when it has changed', () => {
  const tracker = new NotificationRevisionTracker(1)
  tracker.seed([aNotification(1)])
  expect(ids(tracker.receive([aNotification(2), aNotification(1)]))).toEqual([2])
  expect(ids(tracker.receive([aNotification(2), aNotification(1)]))).toEqual([])
  expect(ids(tracker.receive([aNotification(2, { versionNumber: 2 }), aNotification(1)]))).toEqual([
    2,
  ])
  expect(ids(tracker.receive([aNotification(3, { readAt: '2026-12-26T00:00:00.000Z' })]))).toEqual(
    [],
  )
})

it('takes whichever list comes first as what was there before', () => {
  const tracker = new NotificationRevisionTracker(1)
  expect(tracker.receive([aNotification(1)])).toEqual([])
  tracker.seed([aNotification(1), aNotification(2)])
  expect(ids(tracker.receive([aNotification(1), aNotification(2)]))).toEqual([2])
})

it('forgets the oldest once there are more than two thousand', () => {
  const tracker = new NotificationRevisionTracker(1)
  for (let id = 1; id <= 2001; id += 1) tracker.receive([aNotification(id)])
  expect(tracker.find(1)).toBeUndefined()
  expect(tracker.find(2)).toBeDefined()
})
