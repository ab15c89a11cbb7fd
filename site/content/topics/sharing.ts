import { GitCompareArrows, History, Link, PackageCheck, PenLine, Users } from 'lucide-react'
import type { Topic } from './landingPage.ts'

export const SHARING: Topic = {
  title: 'API 문서 공유',
  seoTitle: 'API 문서 공유 플랫폼 | 쿼베인',
  metaDescription:
    '검토를 마친 API 문서를 배포하고 사용자, 워크스페이스, 공개 링크로 공유하세요. 누구에게 어느 버전이 전달됐는지 한 화면에서 확인합니다.',
  badge: 'API Docs Sharing',
  heroTitle: '보낸 API 문서를 끝까지 관리하세요.',
  lead: '외부에 보여줄 버전을 정하고 필요한 문서만 골라 공유합니다. 보낸 뒤에도 대상별 전달 버전과 수락 상태를 확인할 수 있습니다.',
  heroImage: 'customer-share-screen',
  imageTitle: 'API 문서 배포와 공유 화면',
  facts: [
    { label: '전달 기준', value: '승인된 배포본' },
    { label: '공유 방식', value: '사용자 · 워크스페이스 · 공개 링크' },
    { label: '링크 보호', value: '비밀번호와 만료일시' },
  ],
  value: {
    eyebrow: '공유가 달라지는 점',
    title: '파일이 아니라 배포본을 전달합니다.',
    lead: '받는 사람은 현재 배포본을 읽고, 보내는 팀은 무엇을 전달했는지 압니다.',
    outcomes: [
      {
        icon: PackageCheck,
        title: '배포한 버전이 기준입니다',
        description:
          '내부 문서를 고쳐도 새 버전을 배포하기 전에는 받는 사람의 문서가 바뀌지 않습니다.',
      },
      {
        icon: Users,
        title: '필요한 문서만 보냅니다',
        description: '문서 하나 또는 카테고리를 골라 읽기 전용으로 공유합니다.',
      },
      {
        icon: History,
        title: '전달 내역이 남습니다',
        description: '공유 버전 현황에서 받은 사람별, 문서별로 전달 버전을 확인합니다.',
      },
    ],
  },
  workflow: {
    eyebrow: '운영 흐름',
    title: '작성에서 링크 전달까지 네 단계입니다.',
    lead: '팀 워크스페이스에서는 앞 단계의 결과가 다음 단계의 기준이 됩니다.',
    steps: [
      { icon: PenLine, title: '작성', description: '요청, 응답, 오류를 정해진 양식에 적습니다.' },
      {
        icon: GitCompareArrows,
        title: '변경 검토',
        description: '바뀐 곳을 비교하고 승인하거나 반려합니다.',
      },
      {
        icon: PackageCheck,
        title: '배포 버전 지정',
        description: '승인된 버전 가운데 외부에 제공할 것을 정합니다.',
      },
      {
        icon: Link,
        title: '공개 링크 공유',
        description: '필요하면 비밀번호와 만료일시를 정해 링크를 보냅니다.',
      },
    ],
    image: 'deployment-management-screen',
    imageBadge: 'Published Docs',
  },
  comparison: {
    title: '메일로 보낼 때와 비교해 보세요.',
    lead: '문서를 한 번 고칠 때마다 따라오던 일이 달라집니다.',
    rows: [
      { before: '파일 이름으로 최신본을 구분', after: '배포 버전 하나가 기준' },
      { before: '바뀔 때마다 다시 첨부해 발송', after: '같은 공유와 링크에 새 배포본 반영' },
      { before: '누가 받았는지 메일함에서 검색', after: '대상별 전달 버전과 수락 상태 확인' },
      { before: '보낼 부분만 잘라 새 파일로 저장', after: '문서나 카테고리 단위로 선택' },
    ],
  },
  screens: {
    title: '공유에 쓰는 세 화면입니다.',
    lead: '화면을 누르면 크게 볼 수 있습니다.',
    items: [
      {
        image: 'deployment-management-screen',
        title: '배포 문서',
        description: '외부에 제공 중인 문서를 확인하고 공유를 시작합니다.',
      },
      {
        image: 'review-workflow-screen',
        title: '변경 검토',
        description: '배포하기 전에 달라진 내용을 비교합니다.',
      },
      {
        image: 'customer-share-screen',
        title: '공개 링크',
        description: '직접 공유와 공개 링크를 공유 버전 현황에서 함께 봅니다.',
      },
    ],
  },
  call: {
    title: '예시 데이터로 공유 흐름을 확인하세요.',
    lead: '가입 없이 데모에서 배포 문서와 공유 버전 현황을 살펴볼 수 있습니다.',
  },
}
