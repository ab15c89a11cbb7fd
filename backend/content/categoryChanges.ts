import type { CategoryContent } from '../../contract/api/categories.ts'
import { comparisonOf } from './comparison.ts'

export const categoryComparison = comparisonOf<CategoryContent>()({
  '카테고리 이름': { members: ['name'] },
  '기본 URL': { members: ['baseUrl'] },
  '공통 헤더': { members: ['headers'] },
  안내문: { members: ['guideContent'] },
})
