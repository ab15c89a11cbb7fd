import { Eye, Link, ListChecks, LockKeyhole, RefreshCw, Send } from 'lucide-react'
import type { Topic } from './landingPage.ts'

export const PUBLIC_LINK: Topic = {
  title: 'API 문서 공개 링크',
  seoTitle: 'API 문서 공개 링크와 비밀번호 공유 | 쿼베인',
  metaDescription:
    '배포한 API 문서를 로그인 없이 열리는 공개 링크로 공유하세요. 비밀번호와 만료일시를 정할 수 있고, 새 버전을 배포하면 같은 링크에 반영됩니다.',
  badge: 'Public Link',
  heroTitle: 'API 문서 전달은 링크 하나면 됩니다.',
  lead: '받는 사람은 가입이나 설치 없이 브라우저에서 문서를 읽습니다. 새 버전을 배포해도 주소는 그대로입니다.',
  heroImage: 'customer-share-screen',
  imageTitle: 'API 문서 공유 현황 화면',
  facts: [
    { label: '열람 방법', value: '로그인 없이 브라우저에서' },
    { label: '접근 조건', value: '비밀번호와 만료일시' },
    { label: '보이는 내용', value: '링크에 포함된 배포 문서' },
  ],
  value: {
    eyebrow: '링크가 하는 일',
    title: '열기는 쉽게, 범위는 분명하게.',
    lead: '어떤 문서를 언제까지 보여줄지 링크를 만들 때 정합니다.',
    outcomes: [
      {
        icon: Link,
        title: '주소는 한 번만 보냅니다',
        description: '같은 문서를 새로 배포하면 이미 보낸 링크에도 반영됩니다.',
      },
      {
        icon: LockKeyhole,
        title: '문서는 비밀번호로 보호합니다',
        description:
          '문서를 열려면 비밀번호가 필요합니다. 링크명, 워크스페이스, 만든 사람과 문서 수는 첫 화면에 보입니다.',
      },
      {
        icon: Eye,
        title: '접근 기록을 확인합니다',
        description: '링크에 들어오거나 문서를 연 기록을 최근 접근 기록에서 봅니다.',
      },
    ],
  },
  workflow: {
    eyebrow: '공유 흐름',
    title: '고르고, 보호하고, 보내면 됩니다.',
    lead: '공개 링크는 배포 문서 화면에서 만듭니다.',
    steps: [
      {
        icon: ListChecks,
        title: '문서 선택',
        description: '배포 문서에서 문서나 카테고리를 고릅니다.',
      },
      {
        icon: LockKeyhole,
        title: '보호 설정',
        description: '필요하면 비밀번호와 공개 만료일시를 정합니다.',
      },
      {
        icon: Send,
        title: '공개 링크 전달',
        description: '만들어진 URL을 복사해 상대에게 보냅니다.',
      },
      {
        icon: RefreshCw,
        title: '배포 버전 갱신',
        description: '새 버전을 배포하면 링크의 문서도 바뀝니다.',
      },
    ],
    image: 'customer-share-screen',
    imageBadge: 'Public Link',
  },
  comparison: {
    title: '첨부 파일과 비교해 보세요.',
    lead: '보내고 나면 손댈 수 없던 문서를 계속 갱신할 수 있습니다.',
    rows: [
      { before: '수정할 때마다 새 파일을 발송', after: '같은 링크에서 최신 배포본 열람' },
      { before: '파일마다 암호를 걸어 압축', after: '링크에 비밀번호 설정' },
      { before: '열람 기간을 정할 수 없음', after: '만료일시가 지나면 링크가 닫힘' },
      { before: '열어 봤는지 따로 문의', after: '최근 접근 기록 확인' },
    ],
  },
  screens: {
    title: '링크를 운영하는 세 화면입니다.',
    lead: '화면을 누르면 크게 볼 수 있습니다.',
    items: [
      {
        image: 'customer-share-screen',
        title: '공개 링크 관리',
        description: '공유 버전 현황에서 링크의 상태와 포함 문서를 확인합니다.',
      },
      {
        image: 'deployment-management-screen',
        title: '배포 문서',
        description: '공유할 문서를 고르고 공개 링크를 만듭니다.',
      },
      {
        image: 'review-workflow-screen',
        title: '변경 검토',
        description: '링크에 반영될 변경을 배포 전에 검토합니다.',
      },
    ],
  },
  call: {
    title: '공개 링크를 직접 만들어 보세요.',
    lead: '가입 없이 데모에서 예시 문서로 링크를 만들고 열어 볼 수 있습니다.',
  },
}
