import { expect, it } from 'vitest'
import type { CategoryDetail } from '../../../contract/api/categories.ts'
import { appliedBaseUrl, baseUrlHint } from './inheritance.ts'

it.each<[string, Partial<CategoryDetail>, RegExp]>([
  ['/a', { parentId: 1 }, /부모 상속으로 돌아갑니다\.$/],
  ['/a', { parentId: null }, /직접 설정한 기본 URL입니다\.$/],
  [' ', { baseUrlInherited: true, baseUrlSourceCategoryName: '주문' }, /^현재 주문 카테고리의/],
  ['', { baseUrlInherited: true, baseUrlSourceCategoryName: null }, /^현재 부모 기본 URL/],
  ['', { baseUrlInherited: false }, /^아직 카테고리 기본 URL이 없습니다/],
])('explains the base URL %j of %j', (typed, detail, hint) => {
  expect(baseUrlHint(detail as CategoryDetail, typed)).toMatch(hint)
})

it.each([
  ['/own/', { effectiveBaseUrl: '/saved', baseUrlInherited: false }, '/own'],
  ['', { effectiveBaseUrl: '/parent', baseUrlInherited: true }, '/parent'],
  ['', { effectiveBaseUrl: '/saved', baseUrlInherited: false }, ''],
])('a category with the URL %j, while %j is saved, has %j', (own, saved, applied) => {
  expect(appliedBaseUrl(saved as CategoryDetail, own)).toBe(applied)
})
