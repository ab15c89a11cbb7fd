import {
  Braces,
  FileText,
  ListChecks,
  SlidersHorizontal,
  Table2,
  TriangleAlert,
} from 'lucide-react'
import type { Topic } from './landingPage.ts'

export const WRITING: Topic = {
  title: 'API 문서 작성 툴',
  seoTitle: 'API 문서 작성 툴 | 쿼베인',
  metaDescription:
    '파라미터, 헤더, JSON·XML 본문, 오류 응답을 정해진 순서로 적는 API 문서 작성 툴입니다. OpenAPI 가져오기부터 변경 검토, 배포, 공유까지 한곳에서 이어집니다.',
  badge: 'API 문서 작성 툴',
  heroTitle: 'API 문서, 빈 화면에서 시작하지 마세요.',
  lead: '기본 정보부터 오류 응답까지 적을 자리가 정해져 있습니다. JSON이나 XML 예시를 붙여넣어 필드 구조를 만들고, 그 위에 설명을 채우세요.',
  heroImage: 'document-editor-screen',
  imageTitle: 'API 문서 작성 화면',
  facts: [
    { label: '문서 유형', value: 'API 명세 · 인터페이스 명세 · 일반 문서' },
    { label: '본문 형식', value: 'JSON · XML' },
    { label: '가져오기', value: 'OpenAPI · Swagger · Postman' },
  ],
  value: {
    eyebrow: '작성이 달라지는 점',
    title: '서식은 도구에 맡기고 내용에 집중합니다.',
    lead: '누가 써도 같은 구조가 되므로, 읽는 사람은 늘 같은 자리에서 답을 찾습니다.',
    outcomes: [
      {
        icon: ListChecks,
        title: '필수 항목을 순서대로',
        description: '메서드와 경로, 파라미터, 헤더, 본문, 응답을 위에서 아래로 채웁니다.',
      },
      {
        icon: Table2,
        title: 'JSON·XML 본문을 표로',
        description:
          '예시를 붙여넣어 구조를 만들고, 항목마다 필수 여부와 설명을 적습니다. XML은 설정에서 켭니다.',
      },
      {
        icon: TriangleAlert,
        title: '오류 응답까지 함께',
        description: '상태 코드마다 제목과 설명, 응답 본문을 따로 남깁니다.',
      },
    ],
  },
  workflow: {
    eyebrow: '작성 순서',
    title: '엔드포인트 하나를 네 단계로 적습니다.',
    lead: '적은 내용으로 요청 예시와 cURL 명령이 함께 만들어집니다.',
    steps: [
      {
        icon: FileText,
        title: '기본 정보',
        description: '제목, 메서드, 경로와 이 API를 언제 쓰는지 적습니다.',
      },
      {
        icon: SlidersHorizontal,
        title: '요청 조건',
        description: '경로·쿼리 파라미터와 요청 헤더를 정의합니다.',
      },
      {
        icon: Braces,
        title: '본문 필드',
        description: '요청과 응답 필드에 타입, 필수 여부, 예시를 붙입니다.',
      },
      {
        icon: TriangleAlert,
        title: '오류 응답',
        description: '400, 401, 404처럼 상태 코드별로 카드를 추가합니다.',
      },
    ],
    image: 'document-editor-screen',
    imageBadge: 'Writing Workspace',
  },
  comparison: {
    title: '표를 그리던 시간을 설명에 씁니다.',
    lead: '문서 파일로 명세를 쓸 때 되풀이하던 일을 나란히 놓았습니다.',
    rows: [
      { before: '이전 문서를 복사해 서식부터 정리', after: '문서 유형에 맞는 편집기에서 시작' },
      { before: 'JSON을 보며 필드를 한 줄씩 입력', after: '예시를 붙여넣어 필드 표 생성' },
      { before: '인증 헤더를 문서마다 반복', after: '카테고리 공통 헤더를 상속' },
      { before: '파일을 하나씩 열어 필드 찾기', after: '문서명, 본문, 필드명을 한 번에 검색' },
    ],
  },
  screens: {
    title: '문서는 이렇게 보입니다.',
    lead: '화면을 누르면 크게 볼 수 있습니다.',
    items: [
      {
        image: 'document-editor-screen',
        title: 'API 문서 작성 툴',
        description: '필드 표와 요청·응답 예시를 한 화면에서 봅니다.',
      },
    ],
  },
  call: {
    title: '작성된 문서를 먼저 열어 보세요.',
    lead: '가입 없이 데모에서 예시 문서와 편집기를 살펴볼 수 있습니다.',
  },
}
