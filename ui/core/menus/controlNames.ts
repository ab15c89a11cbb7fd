/** Buttons that the assistant tells people to press, so that it calls them what their screens do. */
export const CONTROL_NAMES = {
  createNew: '새로 만들기',
  addUncategorizedDocument: '미분류 문서 추가',
  attachProject: '프로젝트 폴더 첨부',
  draftWithAi: 'AI로 문서 초안 만들기',
  createReviewedDocuments: '검토한 내용으로 문서 만들기',
  connectAndSync: '연결하고 동기화',
  sendTestRequest: '보내기',
} as const
