import { useEffect } from 'react'
import { DEMO_PATH, DEVELOPER_TOOLS_WINDOW_PATH } from '../../contract/routes/paths.ts'
import type { RouteState } from '../../contract/routes/readRoute.ts'
import { NOINDEX_ROBOTS, type PageHead } from './pageHead.ts'
import { setPageHead } from './setPageHead.ts'

/** Writes the head of a page that no search engine shall list. */
export function PrivateHead({ route }: { readonly route: RouteState }) {
  useEffect(() => setPageHead({ ...privateHead(route), robots: NOINDEX_ROBOTS }), [route])
  return null
}

function privateHead(route: RouteState): PageHead {
  if (route.isDesktopSocialAuthCallbackRoute) {
    return {
      title: '데스크톱 로그인 연결 | Quorvane',
      description: 'Quorvane 데스크톱 앱 소셜 로그인 연결 페이지입니다.',
    }
  }
  if (route.isDemoRoute) {
    return {
      title: 'Quorvane 데모 | API 문서 공유·변경 검토 체험',
      description:
        'Quorvane 데모 워크스페이스로 로그인 없이 API 문서 공유, 공개 링크, 변경 검토 흐름을 체험합니다.',
      canonicalPath: DEMO_PATH,
    }
  }
  if (route.isDeveloperToolsWindowRoute) {
    return {
      title: 'Developer Tools | Quorvane',
      description: 'Quorvane JSON / SQL Formatter 독립 도구 창입니다.',
      canonicalPath: DEVELOPER_TOOLS_WINDOW_PATH,
    }
  }
  if (route.invitationToken) {
    return {
      title: '워크스페이스 초대 | Quorvane',
      description: 'Quorvane 워크스페이스 초대 페이지입니다.',
    }
  }
  if (route.receivedShareEmail) {
    return {
      title: '공유 문서 확인 | Quorvane',
      description: 'Quorvane에서 공유받은 문서를 확인하기 위한 로그인 페이지입니다.',
    }
  }
  return { title: 'Quorvane Workspace', description: 'Quorvane 워크스페이스' }
}
