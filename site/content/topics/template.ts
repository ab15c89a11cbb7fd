import {
  Braces,
  CaseSensitive,
  Copy,
  FileText,
  LayoutTemplate,
  SlidersHorizontal,
  TriangleAlert,
} from 'lucide-react'
import type { Topic } from './landingPage.ts'

export const TEMPLATE: Topic = {
  title: 'API 문서 양식',
  seoTitle: 'API 문서 양식과 명세서 템플릿 | 쿼베인',
  metaDescription:
    '기본 정보, 헤더와 파라미터, 본문 예시, 오류 응답을 갖춘 API 문서 양식으로 명세서를 작성하세요. 검토와 배포를 거쳐 링크나 PDF로 전달합니다.',
  badge: 'API Docs Template',
  heroTitle: '누가 써도 같은 API 문서 양식.',
  lead: '양식 파일을 복사할 필요 없이 편집기가 곧 양식입니다. 작성한 문서는 팀 안에서도, 받는 사람에게도 같은 구조로 보입니다.',
  heroImage: 'document-editor-screen',
  imageTitle: 'API 문서 양식 화면',
  facts: [
    { label: '기본 구성', value: '개요 · 요청 · 응답 · 오류' },
    { label: '다시 쓰기', value: '헤더 템플릿과 공통 헤더' },
    { label: '전달 형태', value: '공개 링크 · 직접 공유 · PDF' },
  ],
  value: {
    eyebrow: '양식이 하는 일',
    title: '무엇을 적을지 고민하지 않아도 됩니다.',
    lead: '연동하는 개발자가 찾는 항목마다 자리가 마련되어 있습니다.',
    outcomes: [
      {
        icon: LayoutTemplate,
        title: '목적에 맞는 세 가지 양식',
        description: 'API 명세, 인터페이스 명세, 일반 문서마다 전용 편집기가 열립니다.',
      },
      {
        icon: Copy,
        title: '자주 쓰는 헤더는 템플릿으로',
        description: '헤더 묶음을 템플릿으로 저장하고 다른 문서에서 불러옵니다.',
      },
      {
        icon: CaseSensitive,
        title: '키 이름도 한 가지 규칙으로',
        description: '키 변환에서 바뀔 이름을 미리 보고 문서의 표기법을 맞춥니다.',
      },
    ],
  },
  workflow: {
    eyebrow: '양식의 구성',
    title: '네 부분을 채우면 명세서가 됩니다.',
    lead: '본문이 없는 API라면 본문 형식을 없음으로 두면 됩니다.',
    steps: [
      {
        icon: FileText,
        title: '기본 정보',
        description: '제목, 메서드, 경로와 문서 설명을 적습니다.',
      },
      {
        icon: SlidersHorizontal,
        title: '헤더와 파라미터',
        description: '인증 헤더와 경로·쿼리 파라미터를 정리합니다.',
      },
      { icon: Braces, title: '본문 예시', description: 'JSON이나 XML을 붙여넣고 설명을 더합니다.' },
      {
        icon: TriangleAlert,
        title: '오류 응답',
        description: '실패하는 조건과 응답을 상태 코드별로 적습니다.',
      },
    ],
    image: 'document-editor-screen',
    imageBadge: 'Template Workspace',
  },
  comparison: {
    title: '양식 파일과 비교해 보세요.',
    lead: '복사할수록 달라지던 양식이 한 가지로 유지됩니다.',
    rows: [
      { before: '작성자마다 열과 순서가 다른 표', after: '모든 API 명세가 같은 구조' },
      { before: '중첩 필드를 들여쓰기로 표시', after: '하위 필드를 갖는 필드 표' },
      { before: '표와 JSON 예시를 따로 수정', after: '필드 표에서 예시를 생성' },
      { before: '전달할 때마다 인쇄 서식 정리', after: '배포 문서를 PDF로 다운로드' },
    ],
  },
  screens: {
    title: '같은 양식이 전달까지 이어집니다.',
    lead: '화면을 누르면 크게 볼 수 있습니다.',
    items: [
      {
        image: 'document-editor-screen',
        title: '상세 작성',
        description: '필드의 타입, 필수 여부, 설명과 예시를 표로 정리합니다.',
      },
      {
        image: 'deployment-management-screen',
        title: '배포 문서',
        description: '작성한 구조 그대로 외부에 제공할 문서가 됩니다.',
      },
      {
        image: 'customer-share-screen',
        title: '공개 링크',
        description: '링크와 직접 공유로 전달한 문서를 확인합니다.',
      },
    ],
  },
  call: {
    title: '채워진 양식을 먼저 확인하세요.',
    lead: '가입 없이 데모에서 예시 명세서를 열어 볼 수 있습니다.',
  },
}
