import {
  CodeXml,
  LayoutGrid,
  LayoutList,
  ListChecks,
  type LucideIcon,
  MessageSquareWarning,
  Table,
  Type,
} from 'lucide-react'
import type { TextBlockKind } from './blocks.ts'

/** How a kind of block is presented. The texts are translated where they are shown. */
interface KindLook {
  readonly icon: LucideIcon
  readonly title: string
  /** Under the title in the palette. */
  readonly summary: string
  /** Beside the title of an open card. */
  readonly description: string
}

/** In the order of the palette. */
export const BLOCK_KINDS: Readonly<Record<TextBlockKind, KindLook>> = {
  section: {
    icon: LayoutList,
    title: '섹션 제목',
    summary: '제목과 짧은 설명',
    description: '제목과 간단한 소개를 나눕니다.',
  },
  summaryCards: {
    icon: LayoutGrid,
    title: '요약 카드',
    summary: '핵심 정보 2~5개',
    description: '문서 핵심 정보를 2~5개로 요약합니다.',
  },
  infoCards: {
    icon: ListChecks,
    title: '안내 카드',
    summary: '번호형 안내 목록',
    description: '번호·태그·링크가 있는 안내 목록입니다.',
  },
  steps: {
    icon: LayoutList,
    title: '단계형 프로세스',
    summary: '순서와 처리 흐름',
    description: '번호 순서로 처리 흐름을 안내합니다.',
  },
  callout: {
    icon: MessageSquareWarning,
    title: '강조 패널',
    summary: '안내·주의·환경 구분',
    description: '중요 정보와 환경별 안내를 색상으로 구분합니다.',
  },
  richText: {
    icon: Type,
    title: '일반 본문',
    summary: '자유 서식 본문',
    description: '자유 서식 본문, 목록, 링크, 코드를 작성합니다.',
  },
  htmlMarkup: {
    icon: CodeXml,
    title: 'HTML',
    summary: 'HTML 마크업 붙여넣기',
    description: 'HTML 마크업을 붙여넣으면 안전하게 해석해 보여줍니다.',
  },
  codeUrl: {
    icon: CodeXml,
    title: '코드·URL',
    summary: '호출 예시와 링크',
    description: '호출 예시, 참고 주소, 보충 설명을 함께 제공합니다.',
  },
  table: {
    icon: Table,
    title: '표',
    summary: '가변 행·열 표',
    description: '표를 추가하고 행·열을 자유롭게 조정합니다.',
  },
}

export const TEXT_BLOCK_PALETTE = Object.keys(BLOCK_KINDS) as readonly TextBlockKind[]
