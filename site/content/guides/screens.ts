import type { ScreenshotName } from '../../screenshots/index.ts'

export type GuideScreenKey = 'write' | 'review' | 'release' | 'share'

export const GUIDE_SCREENSHOTS: Readonly<
  Record<GuideScreenKey, { readonly image: ScreenshotName; readonly alt: string }>
> = {
  write: {
    image: 'document-editor-screen',
    alt: '요청 URL, 헤더, 요청 본문과 예제를 표시하는 쿼베인 실제 문서 화면',
  },
  review: {
    image: 'review-workflow-screen',
    alt: '문서 변경 전후를 비교하고 승인·반려하는 쿼베인 실제 검토 화면',
  },
  release: {
    image: 'deployment-management-screen',
    alt: '외부에 제공할 문서 버전을 선택하는 쿼베인 실제 배포 화면',
  },
  share: {
    image: 'customer-share-screen',
    alt: '공유 대상별 문서와 수락 상태를 확인하는 쿼베인 실제 공유 관리 화면',
  },
}
