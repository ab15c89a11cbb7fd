import {
  Bot,
  FilePenLine,
  FileText,
  FlaskConical,
  GitBranch,
  GitPullRequestArrow,
  Inbox,
  LayoutDashboard,
  type LucideIcon,
  PackageCheck,
  Settings,
  Share2,
} from 'lucide-react'
import type { AppMenuId } from '../../../contract/menus.ts'
import { translatedTexts } from '../language/translatedTexts.ts'
import { SECTION_LABELS } from './sectionLabels.ts'

interface MenuTexts {
  readonly label: string
  readonly description: string
}

/** The texts are in the language of the moment at which they are read. */
export interface MainMenuItem extends MenuTexts {
  readonly id: AppMenuId
  readonly icon: LucideIcon
}

export const MAIN_MENU_ITEMS = [
  menuItem(
    'dashboard',
    LayoutDashboard,
    translatedTexts({ label: '대시보드', description: '문서 현황과 최근 작업' }),
  ),
  menuItem('docs', FileText, SECTION_LABELS.docs),
  menuItem(
    'drafts',
    FilePenLine,
    translatedTexts({ label: '변경안', description: '작성 중인 변경과 검토 요청 관리' }),
  ),
  menuItem(
    'review-center',
    GitPullRequestArrow,
    translatedTexts({ label: '변경 검토', description: '문서와 변경안 승인·반려' }),
  ),
  menuItem(
    'endpoint-test',
    FlaskConical,
    translatedTexts({ label: 'API 테스트', description: '문서 기반 API 실행' }),
  ),
  menuItem(
    'ai-integration',
    Bot,
    translatedTexts({ label: 'AI 연동', description: '이 PC의 Codex·Claude Code 연결' }),
  ),
  menuItem(
    'git-integration',
    GitBranch,
    translatedTexts({
      label: 'Git 브랜치',
      description: '저장소 브랜치 연결과 자동 문서화 준비',
    }),
  ),
  menuItem('shared', PackageCheck, SECTION_LABELS.published),
  menuItem('received-shared', Inbox, SECTION_LABELS.received),
  menuItem('share-management', Share2, SECTION_LABELS.shareManagement),
  menuItem(
    'settings',
    Settings,
    translatedTexts({ label: '설정', description: '워크스페이스 설정' }),
  ),
] as const

function menuItem(id: AppMenuId, icon: LucideIcon, texts: MenuTexts): MainMenuItem {
  return {
    id,
    icon,
    get label() {
      return texts.label
    },
    get description() {
      return texts.description
    },
  }
}
