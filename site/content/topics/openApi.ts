import { BookOpen, FileSearch, ListChecks, PenLine, RefreshCw, Share2 } from 'lucide-react'
import type { Topic } from './landingPage.ts'

export const OPEN_API: Topic = {
  title: 'Swagger·OpenAPI 문서 관리',
  seoTitle: 'Swagger·OpenAPI 문서 관리 | 쿼베인',
  metaDescription:
    'Swagger 2.0과 OpenAPI 3.0 명세를 미리 보고 문서함으로 가져오세요. 설명과 예시를 보완하고 검토한 뒤 필요한 API만 배포하고 공유합니다.',
  badge: 'Swagger OpenAPI',
  heroTitle: '이미 있는 OpenAPI 명세에서 시작하세요.',
  lead: 'Swagger·OpenAPI 파일을 가져오면 엔드포인트마다 문서가 만들어집니다. 설명을 보완하고, 외부에 필요한 API만 골라 배포하세요.',
  heroImage: 'deployment-management-screen',
  imageTitle: 'API 배포 문서 화면',
  facts: [
    { label: '지원 명세', value: 'Swagger 2.0 · OpenAPI 3.0' },
    { label: '불러오는 방법', value: '파일 · URL · 붙여넣기' },
    { label: '반영 전 확인', value: '중복, 변경, 경고 미리보기' },
  ],
  value: {
    eyebrow: '가져온 뒤에 하는 일',
    title: '명세 파일을 전달할 문서로 다듬습니다.',
    lead: '다시 입력하지 않고, 읽는 사람에게 필요한 설명을 더하는 데서 시작합니다.',
    outcomes: [
      {
        icon: FileSearch,
        title: '반영 전에 미리 봅니다',
        description: '만들어질 문서와 카테고리, 가져오지 못하는 항목을 먼저 보여줍니다.',
      },
      {
        icon: RefreshCw,
        title: '다시 가져오면 비교합니다',
        description: '파일에서 달라진 부분만 새 버전에 반영합니다.',
      },
      {
        icon: BookOpen,
        title: '연동 안내를 곁에 둡니다',
        description: '인증 절차와 운영 정책은 일반 문서와 카테고리 안내문으로 적습니다.',
      },
    ],
  },
  workflow: {
    eyebrow: '운영 흐름',
    title: '가져오기에서 외부 공유까지 이어집니다.',
    lead: '가져온 문서는 배포하기 전까지 워크스페이스 안에만 있습니다.',
    steps: [
      {
        icon: FileSearch,
        title: 'OpenAPI 미리보기',
        description: 'JSON이나 YAML 명세를 불러와 분석 결과를 확인합니다.',
      },
      {
        icon: ListChecks,
        title: '필요한 API 선택',
        description: '가져온 문서 가운데 외부에 제공할 API를 정합니다.',
      },
      {
        icon: PenLine,
        title: '설명과 예시 보완',
        description: '호출 맥락, 필드의 뜻, 오류가 나는 조건을 더합니다.',
      },
      {
        icon: Share2,
        title: '외부 공유',
        description: '배포한 뒤 직접 공유나 공개 링크로 전달합니다.',
      },
    ],
    image: 'deployment-management-screen',
    imageBadge: 'Published Docs',
  },
  comparison: {
    title: '명세 파일을 보낼 때와 비교해 보세요.',
    lead: '내부 명세 전체가 아니라 상대에게 필요한 부분을 전달합니다.',
    rows: [
      { before: '명세를 보며 전달용 문서를 다시 작성', after: '가져오기로 문서 생성' },
      { before: '내부 API까지 담긴 파일을 전달', after: '배포한 문서 중에서 골라 공유' },
      { before: '두 파일을 열어 바뀐 API 찾기', after: '미리보기에서 변경 상태 확인' },
      { before: '연동 안내는 메일 본문에 따로', after: '안내 문서와 명세를 한 카테고리에' },
    ],
  },
  screens: {
    title: '가져온 명세가 거치는 화면입니다.',
    lead: '화면을 누르면 크게 볼 수 있습니다.',
    items: [
      {
        image: 'document-editor-screen',
        title: '문서함 반영',
        description: '파라미터와 스키마가 고칠 수 있는 필드 표가 됩니다.',
      },
      {
        image: 'deployment-management-screen',
        title: '배포 문서',
        description: '배포한 API만 외부에 제공할 문서로 모입니다.',
      },
      {
        image: 'customer-share-screen',
        title: '공개 링크',
        description: '어떤 문서가 링크와 직접 공유로 나갔는지 확인합니다.',
      },
    ],
  },
  call: {
    title: '가져온 다음의 흐름을 살펴보세요.',
    lead: '데모로 먼저 둘러보고, 데스크톱 앱에서 내 명세 파일을 가져오세요.',
  },
}
