import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { VersionComparison } from '../../../contract/api/published.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { aVersion } from '../sheet/sampleVersions.ts'
import { VersionHistoryModal } from './VersionHistoryModal.tsx'

afterEach(cleanup)

function comparisonOf(numbers: number[], current: number): VersionComparison {
  return {
    publishedDocumentId: 1,
    sourceDocumentId: 1,
    versions: numbers.map((number) => aVersion(number)),
    currentVersionId: aVersion(current).id,
    currentVersionNumber: current,
    currentVersion: aVersion(current),
    previousVersionId: aVersion(2).id,
    previousVersionNumber: 2,
    previousVersion: aVersion(2),
  }
}

const modal = (comparison: VersionComparison | null, onClose = () => {}) => (
  <VersionHistoryModal {...{ comparison, onClose }} isLoading={!comparison} error="" />
)
const listed = () =>
  screen
    .getAllByRole('button', { name: /^v\d/ })
    .map((item) => item.querySelector('strong')?.textContent + (item.ariaCurrent ? '*' : ''))

it.each([
  [[1, 5, 3, 3], 3, ['v5', 'v3*', 'v1'], 'v1 대비 변경'],
  [[5, 3, 1], 4, ['v5*', 'v3', 'v1'], 'v3 대비 변경'],
  [[], 3, ['v3*', 'v2'], 'v2 대비 변경'],
  [[1], 1, ['v1*'], '첫 배포 버전'],
])('lists %j with the current version %i', (numbers, current, list, chip) => {
  render(modal(null)).rerender(modal(comparisonOf(numbers, current)))
  expect(listed()).toEqual(list)
  screen.getByText(chip)
})

it('calls no version the first one while older ones are left out', () => {
  render(modal({ ...comparisonOf([7], 7), hasOlderVersions: true }))
  expect(screen.getAllByText('더 오래된 버전은 표시하지 않습니다.')).toHaveLength(2)
  expect(screen.queryByText('첫 배포 버전')).toBeNull()
})

it('keeps the choice until another version is the current one', () => {
  const { rerender } = render(modal(comparisonOf([3, 1], 3)))
  fireEvent.click(screen.getByRole('button', { name: /^v1/ }))
  rerender(modal(comparisonOf([3, 1], 3)))
  expect(listed()).toEqual(['v3', 'v1*'])
  rerender(modal(comparisonOf([5, 3, 1], 5)))
  expect(listed()).toEqual(['v5*', 'v3', 'v1'])
})

it.each([
  ['OpenAPI 가져오기', 'Imported from OpenAPI'],
  [
    'Postman 가져오기 · 직접 고친 내용 대체: 문서 제목',
    'Imported from Postman · Replaced manual edits: Document title',
  ],
  ['Git 자동 승인 · main · 4f2c91a', 'Automatically approved from Git · main · 4f2c91a'],
  ['AI 도우미 제안 반영: 설명 추가', 'Applied from the AI assistant: 설명 추가'],
  ['설명', '설명'],
])(
  'says in English what the system wrote, and leaves memos as written: %s',
  async (versionComment, english) => {
    await setAppLanguage('en')
    render(modal({ ...comparisonOf([], 1), versions: [{ ...aVersion(1), versionComment }] }))
    screen.getByText(english)
    await setAppLanguage('ko')
  },
)

it('closes by Escape, not by a press beside it', () => {
  const onClose = vi.fn()
  render(modal(comparisonOf([1], 1), onClose))
  fireEvent.mouseDown(screen.getByRole('dialog').parentElement as Element)
  expect(onClose).not.toHaveBeenCalled()
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(onClose).toHaveBeenCalledOnce()
})
