import { Braces, FolderTree, GitCompareArrows, History, Share2, ShieldCheck } from 'lucide-react'
import type { Topic } from './landingPage.ts'

export const SPEC_MANAGEMENT: Topic = {
  title: 'API 명세서 관리',
  seoTitle: 'API 명세서 관리와 운영 플랫폼 | 쿼베인',
  metaDescription:
    '흩어진 API 명세서를 카테고리로 정리하고 버전, 변경 검토, 배포본을 함께 관리하세요. 가져온 명세도 같은 흐름으로 검토하고 공유합니다.',
  badge: 'API Spec Management',
  heroTitle: 'API 명세서의 기준을 한곳에 두세요.',
  lead: 'API 명세와 인터페이스 명세, 연동 안내를 하나의 카테고리 트리에 모읍니다. 내부 최신본과 외부 배포본은 버전으로 구분합니다.',
  heroImage: 'document-editor-screen',
  imageTitle: 'API 명세서 관리 화면',
  facts: [
    { label: '정리 기준', value: '워크스페이스와 카테고리' },
    { label: '버전 구분', value: '내부 최신본과 외부 배포본' },
    { label: '역할', value: '관리자 · 편집자 · 작업자 · 뷰어' },
  ],
  value: {
    eyebrow: '관리가 달라지는 점',
    title: '명세가 늘어도 찾는 곳은 하나입니다.',
    lead: '문서의 위치, 버전, 고칠 수 있는 사람을 워크스페이스 안에서 정합니다.',
    outcomes: [
      {
        icon: FolderTree,
        title: '공통 설정은 한 번만',
        description: '카테고리에 정한 기본 URL과 공통 헤더를 하위 문서가 이어받습니다.',
      },
      {
        icon: History,
        title: '이전 버전이 남습니다',
        description: '버전끼리 비교하고, 필요하면 이전 내용을 새 최신 버전으로 복원합니다.',
      },
      {
        icon: ShieldCheck,
        title: '역할에 따라 나눕니다',
        description: '작성, 승인, 배포를 역할로 나누고 문서나 카테고리별로 권한을 더합니다.',
      },
    ],
  },
  workflow: {
    eyebrow: '운영 흐름',
    title: '구조를 잡고, 채우고, 검토하고, 전달합니다.',
    lead: '처음 정리할 때도, 명세가 바뀔 때도 같은 순서를 따릅니다.',
    steps: [
      {
        icon: FolderTree,
        title: '문서 구조',
        description: '서비스나 연동 대상별로 카테고리를 만듭니다.',
      },
      {
        icon: Braces,
        title: '요청·응답 필드',
        description: '필드마다 타입, 필수 여부, 설명과 예시를 적습니다.',
      },
      {
        icon: GitCompareArrows,
        title: '변경 이력 검토',
        description: '기준 버전과 비교한 뒤 승인한 내용만 반영합니다.',
      },
      {
        icon: Share2,
        title: '배포 문서 공유',
        description: '외부에 제공할 버전을 정해 필요한 대상에게 보냅니다.',
      },
    ],
    image: 'deployment-management-screen',
    imageBadge: 'Published Spec',
  },
  comparison: {
    title: '공유 폴더에 둘 때와 비교해 보세요.',
    lead: '어느 파일이 맞는지 묻는 대신 버전을 확인합니다.',
    rows: [
      { before: '담당자마다 다른 파일을 보관', after: '워크스페이스의 공식 문서가 기준' },
      { before: '서버 주소가 바뀌면 파일마다 수정', after: '카테고리 기본 URL만 수정' },
      { before: '덮어쓴 내용은 기억에 의존', after: '버전 비교와 복원' },
      { before: '내부용과 외부용 파일을 따로 관리', after: '한 문서에서 배포 버전만 지정' },
    ],
  },
  screens: {
    title: '명세가 거치는 세 화면입니다.',
    lead: '화면을 누르면 크게 볼 수 있습니다.',
    items: [
      {
        image: 'document-editor-screen',
        title: '문서 작성',
        description: '카테고리 트리에서 문서를 열어 요청과 응답을 정리합니다.',
      },
      {
        image: 'review-workflow-screen',
        title: '변경 검토',
        description: '공식 문서에 반영하기 전에 변경 전후를 확인합니다.',
      },
      {
        image: 'deployment-management-screen',
        title: '배포 문서',
        description: '외부에 제공 중인 버전을 같은 트리에서 살펴봅니다.',
      },
    ],
  },
  call: {
    title: '정리된 워크스페이스를 둘러보세요.',
    lead: '가입 없이 데모에서 카테고리, 버전, 배포 문서를 살펴볼 수 있습니다.',
  },
}
