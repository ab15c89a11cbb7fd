import {
  CircleCheck,
  GitCompareArrows,
  History,
  MessageSquareText,
  PackageCheck,
  PenLine,
} from 'lucide-react'
import type { Topic } from './landingPage.ts'

export const CHANGE_HISTORY: Topic = {
  title: 'API 변경 이력 관리',
  seoTitle: 'API 변경 이력 관리와 변경 검토 | 쿼베인',
  metaDescription:
    'API 문서의 수정본을 기준 버전과 비교해 승인하거나 반려하세요. 변경 이력을 버전으로 남기고, 준비된 버전만 배포해 공유합니다.',
  badge: 'API Change Review',
  heroTitle: '무엇이 왜 바뀌었는지 버전으로 남기세요.',
  lead: '팀 워크스페이스에서는 수정본을 검토한 뒤 공식 문서에 반영합니다. 달라진 필드와 요청 메모, 처리 결과가 함께 남습니다.',
  heroImage: 'review-workflow-screen',
  imageTitle: 'API 변경 검토 화면',
  facts: [
    { label: '비교 방식', value: '기준 버전과 변경 전후 비교' },
    { label: '검토 기록', value: '요청 메모와 반려 사유' },
    { label: '외부 반영', value: '새 버전을 배포할 때' },
  ],
  value: {
    eyebrow: '검토가 달라지는 점',
    title: '바뀐 곳을 보고 결정합니다.',
    lead: '문서 전체를 다시 읽으며 차이를 찾지 않아도 됩니다.',
    outcomes: [
      {
        icon: GitCompareArrows,
        title: '차이가 표시됩니다',
        description:
          '파라미터, 헤더, 본문 필드, 오류 응답에서 추가되고 삭제되고 바뀐 곳을 보여줍니다.',
      },
      {
        icon: MessageSquareText,
        title: '이유가 함께 남습니다',
        description: '검토를 요청할 때는 메모를, 반려할 때는 사유를 반드시 적습니다.',
      },
      {
        icon: History,
        title: '되돌려도 기록은 그대로',
        description: '이전 버전을 복원하면 이력을 지우지 않고 새 최신 버전을 만듭니다.',
      },
    ],
  },
  workflow: {
    eyebrow: '검토 흐름',
    title: '수정에서 배포까지 네 단계입니다.',
    lead: '승인과 배포가 나뉘어 있어, 외부에 알릴 시점을 따로 정할 수 있습니다.',
    steps: [
      {
        icon: PenLine,
        title: '수정본 작성',
        description: '공식 문서는 그대로 두고 수정본에서 고칩니다.',
      },
      {
        icon: GitCompareArrows,
        title: '버전 차이 확인',
        description: '변경 검토에서 기준 버전과 비교합니다.',
      },
      {
        icon: CircleCheck,
        title: '승인 또는 반려',
        description: '승인하면 새 버전이 되고, 반려하면 작성자가 다시 고칩니다.',
      },
      {
        icon: PackageCheck,
        title: '배포 버전 갱신',
        description: '영향 범위를 확인하고 새 버전을 배포합니다.',
      },
    ],
    image: 'review-workflow-screen',
    imageBadge: 'Review Center',
  },
  comparison: {
    title: '손으로 쓰는 이력과 비교해 보세요.',
    lead: '변경 내역을 따로 적지 않아도 버전 사이의 차이를 볼 수 있습니다.',
    rows: [
      { before: '바뀐 칸을 색으로 칠해 표시', after: '변경 전후를 자동으로 비교' },
      { before: '메신저로 확인을 요청', after: '검토 대기 목록에서 처리' },
      { before: '승인됐는지 지난 대화에서 검색', after: '처리 이력에서 확인' },
      { before: '고치는 중인 파일이 외부로 전달', after: '배포한 버전으로만 공유' },
    ],
  },
  screens: {
    title: '변경이 전달되기까지의 화면입니다.',
    lead: '화면을 누르면 크게 볼 수 있습니다.',
    items: [
      {
        image: 'review-workflow-screen',
        title: '변경 검토',
        description: '요청 메모와 변경 전후를 보고 승인하거나 반려합니다.',
      },
      {
        image: 'deployment-management-screen',
        title: '배포 문서',
        description: '지금 외부에 제공 중인 버전을 확인합니다.',
      },
      {
        image: 'customer-share-screen',
        title: '공개 공유',
        description: '대상마다 어느 버전이 전달됐는지 확인합니다.',
      },
    ],
  },
  call: {
    title: '검토 요청 하나를 직접 열어 보세요.',
    lead: '가입 없이 데모에서 변경 전후 비교와 처리 이력을 살펴볼 수 있습니다.',
  },
}
