import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { changeCurrentUser } from '../session/currentUser.ts'
import { ColleagueName } from './ColleagueName.tsx'

afterEach(() => {
  cleanup()
  changeCurrentUser(null)
})

it.each([
  ['anna@team.example', 'anna'],
  ['anna@my.team.example', 'anna@my.team.example'],
  ['anna@other-team.example', 'anna@other-team.example'],
  ['Git 자동 동기화', 'Git 자동 동기화'],
])('shows %s to jimin@team.example as %s', (username, shown) => {
  changeCurrentUser({ id: 1, username: 'jimin@team.example', displayName: '', demoMode: false })
  const { container } = render(<ColleagueName username={username} />)
  expect(container.firstChild?.textContent).toBe(shown)
  expect(container.textContent).toBe(username)
})
