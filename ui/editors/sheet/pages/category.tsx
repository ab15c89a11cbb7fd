// &state=review: a draft that waits for its review. &state=new: a category with nothing in it.
import { useState } from 'react'
import type { CategoryDetail } from '../../../../contract/api/categories.ts'
import { Button } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { NO_MESSAGE } from '../../../core/message.ts'
import { buildCategoryBody, toCategoryForm } from '../../../model/categoryForm.ts'
import { CategorySettingsPanel } from '../../category/CategorySettingsPanel.tsx'
import { sheetSetting } from '../sheetSetting.ts'

const state = sheetSetting('state')
const say = (korean: string, english: string) =>
  sheetSetting('language') === 'en' ? english : korean

const header = (id: number, keyName: string, valueExample: string, description: string) => ({
  id,
  keyName,
  valueExample,
  description,
  sortOrder: id,
})
const ownHeader = header(
  1,
  'X-Catalog-Version',
  '2026-03',
  say('상품 정보를 읽은 기준 버전, 없으면 최신', 'Version of the catalog, or the latest'),
)

const NEW_CATEGORY: CategoryDetail = {
  id: 2,
  name: say('주문 상품', 'Order items'),
  parentId: null,
  sortOrder: 0,
  documentCount: 3,
  baseUrl: null,
  effectiveBaseUrl: null,
  baseUrlInherited: false,
  baseUrlSourceCategoryId: null,
  baseUrlSourceCategoryName: null,
  headers: [],
  effectiveHeaders: [],
  headersInherited: false,
  guideContent: '',
  guideTrail: [],
  canEdit: true,
}

const CHILD_CATEGORY: CategoryDetail = {
  ...NEW_CATEGORY,
  parentId: 1,
  effectiveBaseUrl: 'https://api.partner.example/v1/',
  baseUrlInherited: true,
  baseUrlSourceCategoryId: 1,
  baseUrlSourceCategoryName: say('주문', 'Orders'),
  headers: [ownHeader],
  effectiveHeaders: [
    header(1, 'Authorization', 'Bearer {accessToken}', say('파트너 인증 토큰', 'Partner token')),
    header(2, 'X-Partner-Id', 'P-2048', ''),
    ownHeader,
  ],
  headersInherited: true,
  guideContent: say(
    '<p>상품은 <strong>상품 코드(SKU)</strong>로 찾습니다.</p>',
    '<p>Items are found by their <strong>code (SKU)</strong>.</p>',
  ),
}

const detail = state === 'new' ? NEW_CATEGORY : CHILD_CATEGORY
const isInReview = state === 'review'
const saved = toCategoryForm(
  isInReview
    ? { ...detail, guideContent: say('<p>제안한 안내문</p>', '<p>Proposed guide</p>') }
    : detail,
)

export default function CategoryPage() {
  const t = useTranslator()
  const [form, change] = useState(saved)
  const isClean =
    JSON.stringify(buildCategoryBody(form)) === JSON.stringify(buildCategoryBody(saved))
  return (
    <CategorySettingsPanel
      workspaceName={say('파트너 API 운영팀', 'Partner API team')}
      categoryDetail={detail}
      documentCount={detail.documentCount}
      form={form}
      change={change}
      canManageCategory
      {...(isInReview && {
        readOnly: true,
        categoryStatus: 'REVIEW_REQUESTED',
        reviewComment: say(
          '안내문을 줄였습니다.\n확인해 주세요.',
          'The guide is shorter.\nPlease check.',
        ),
        rejectionReason: say('헤더 설명이 없습니다.', 'A header has no description.'),
      })}
      message={NO_MESSAGE}
      actions={
        <Button kind="primary" disabled={isClean}>
          {t('저장')}
        </Button>
      }
    />
  )
}
