import { nativeText } from '../../texts.ts'
import { AddressError } from './address.ts'
import { GitFailure } from './git.ts'

/** Why a remote repository did not answer, in the user's language. */
export function friendlyRemoteError(failure: unknown): string {
  return (
    knownRemoteReason(failure) ??
    nativeText(
      '저장소에 연결하지 못했습니다. 공개 저장소인지 또는 이 PC의 Git 인증이 가능한지 확인해 주세요. ({0})',
      { 0: firstLine(wordsOfGit(failure)) ?? nativeText('저장소에 연결하지 못했습니다.') },
    )
  )
}

/** Why a project on this computer could not be read, in the user's language. */
export function friendlyProjectError(failure: unknown): string {
  if (failure instanceof AddressError) return failure.message
  const words = wordsOfGit(failure)
  if (/not a git repository/i.test(words))
    return nativeText('선택한 폴더가 Git 프로젝트가 아닙니다.')
  if (/No such remote ['"]?origin/i.test(words)) {
    return nativeText('선택한 Git 프로젝트에 origin 원격 저장소가 없습니다.')
  }
  return (
    knownRemoteReason(failure) ??
    nativeText('선택한 Git 프로젝트 정보를 읽지 못했습니다. origin과 브랜치 정보를 확인해 주세요.')
  )
}

function knownRemoteReason(failure: unknown): string | null {
  if (!(failure instanceof GitFailure)) return null
  if (failure.kind === 'not-installed') {
    return nativeText('Git이 설치되어 있지 않습니다. Git을 설치한 뒤 다시 시도해 주세요.')
  }
  if (failure.kind === 'timed-out') {
    return nativeText('저장소 확인 시간이 초과되었습니다. 네트워크와 저장소 주소를 확인해 주세요.')
  }
  if (/Permission denied \(publickey\)/i.test(failure.message)) {
    return nativeText(
      'SSH 키 인증에 실패했습니다. 이 PC에 이미 clone된 프로젝트를 선택하거나 Git 공급자 계정에 SSH 공개키를 등록해 주세요.',
    )
  }
  if (/Host key verification failed/i.test(failure.message)) {
    return nativeText(
      'Git 서버의 호스트 확인이 필요합니다. 터미널에서 해당 저장소에 한 번 연결한 뒤 다시 시도해 주세요.',
    )
  }
  if (/could not read Username|Authentication failed|Invalid credentials/i.test(failure.message)) {
    return nativeText(
      'Git 계정 인증에 실패했습니다. 이 PC에 이미 clone된 프로젝트를 선택하거나 Git 자격 증명을 확인해 주세요.',
    )
  }
  if (/Could not resolve host/i.test(failure.message)) {
    return nativeText('Git 서버 주소를 찾지 못했습니다. 저장소 URL과 네트워크를 확인해 주세요.')
  }
  return null
}

function wordsOfGit(failure: unknown): string {
  return failure instanceof GitFailure ? failure.message : ''
}

function firstLine(text: string): string | undefined {
  return text
    .split('\n')
    .map((line) => line.trim())
    .find(Boolean)
}
