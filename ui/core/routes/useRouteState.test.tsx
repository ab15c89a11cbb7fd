import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { pushLocation, replaceLocation } from './history.ts'
import { legalPageUrl } from './siteUrls.ts'
import { useRouteState } from './useRouteState.ts'

afterEach(() => replaceLocation('/'))

it('follows the location and reports the menus that it names', () => {
  const onMenu = vi.fn()
  const { result, unmount } = renderHook(() => useRouteState(onMenu))
  act(() => pushLocation('/invite/first#/docs/12'))
  expect(result.current.invitationToken).toBe('first')
  expect(onMenu.mock.calls).toEqual([['docs']])

  act(() => replaceLocation('/demo#/reports'))
  expect(result.current).toMatchObject({ isDemoRoute: true, invitationToken: null })
  expect(onMenu).toHaveBeenCalledTimes(1)

  unmount()
  pushLocation('/#drafts')
  expect(onMenu).toHaveBeenCalledTimes(1)
})

it.each(['/base', '//other.example'])(
  'links to the one address of a legal page from below %s',
  (base) => {
    const site = window.location.origin + base
    replaceLocation(`${site}/security`)
    expect(legalPageUrl('privacy')).toBe(`${window.location.origin}/legal/privacy`)
  },
)
