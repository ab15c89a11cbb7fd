import { translatedTexts } from '../language/translatedTexts.ts'

/** The names of the document sections, for the menus and for the screens that speak of them. */
export const SECTION_LABELS = {
  docs: translatedTexts({
    label: 'API 문서',
    openAction: 'API 문서 열기',
    description: '내부 API 문서 작성과 관리',
  }),
  published: translatedTexts({
    label: '배포 문서',
    openAction: '배포 문서 열기',
    description: '외부에 배포할 승인 문서 관리',
    versionLabel: '배포 버전',
  }),
  received: translatedTexts({
    label: '받은 문서',
    openAction: '받은 문서 열기',
    description: '외부에서 공유받은 문서 확인',
  }),
  shareManagement: translatedTexts({
    label: '공유 버전 현황',
    description: '대상별 공유 문서와 버전 추적',
  }),
  directShare: translatedTexts({ label: '직접 공유', receivedLabel: '받은 직접 공유' }),
  publicLink: translatedTexts({ label: '외부 공개 링크', shortLabel: '공개 링크' }),
}
