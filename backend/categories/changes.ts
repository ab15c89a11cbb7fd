import { Comparison } from '../base/comparison.ts'
import type { CategoryContent } from './content.ts'

export const categoryComparison = new Comparison<CategoryContent>({
  '카테고리 이름': (content) => content.name,
  '기본 URL': (content) => content.baseUrl,
  '공통 헤더': (content) => content.headers,
  안내문: (content) => content.guideContent,
})
