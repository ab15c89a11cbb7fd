/*
 * Renders the download section, with one card per desktop platform. The cards work from the first
 * render, when they link to the fixed "latest" installers. Once useRelease has read the version
 * manifest, they switch to the links of that release and show its version. Without a release the
 * first links stay in place.
 */
import { ChevronDown, Download, Laptop, Monitor, RefreshCw } from 'lucide-react'
import { useEffect, useState } from 'react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { LATEST_INSTALLERS, VERSION_MANIFEST_PATH } from '../../contract/installers.ts'
import { PUBLIC_SITE_ORIGIN } from '../head/siteOrigin.ts'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import { type Release, readRelease } from './installers.ts'
import './DesktopDownloadSection.css'

/**
 * The key picks the installer in both the release's links and LATEST_INSTALLERS, so a new entry
 * needs it in both. The const assertion keeps the keys as literals, which lets the compiler check
 * those lookups. The title is shown as it stands, while the detail goes through the translator.
 */
const DESKTOP_DOWNLOAD_ARTIFACTS = [
  {
    key: 'macArm64',
    icon: Laptop,
    title: 'Mac · Apple Silicon',
    detail: 'M1 · M2 · M3 · M4 이후 M칩',
  },
  { key: 'macX64', icon: Laptop, title: 'Mac · Intel', detail: 'Intel 프로세서가 탑재된 Mac' },
  { key: 'windowsX64', icon: Monitor, title: 'Windows', detail: '64비트 Windows PC' },
] as const

/**
 * The fallback works card by card: it covers a release that has not arrived as well as a single
 * key without a link. The origin ends without a slash, so the installer paths have to begin with
 * one.
 */
export function DesktopDownloadSection({ language }: { readonly language: AppLanguage }) {
  const t = createSiteTranslator(language)
  const release = useRelease()
  return (
    <section
      id="download"
      className="qv-lux-download qv-section"
      aria-labelledby="qv-lux-download-title"
      tabIndex={-1}
    >
      <div className="qv-shell qv-split">
        <header className="qv-lux-download-heading qv-heading">
          <p className="qv-eyebrow is-words">{t('데스크톱 앱')}</p>
          <h2 id="qv-lux-download-title">
            {t('실제 문서 작업은')} <br />
            {t('데스크톱 앱에서.')}
          </h2>
          <p className="qv-lead">
            {t(
              '웹 데모로 흐름을 둘러본 뒤 Mac이나 Windows 앱을 설치하세요. 작성, 공유, 배포, 관리는 앱에서 합니다.',
            )}
          </p>
        </header>
        <div>
          <div className="qv-lux-download-grid">
            {DESKTOP_DOWNLOAD_ARTIFACTS.map(({ key, icon: Icon, title, detail }) => (
              <a
                key={key}
                className="qv-lux-download-card"
                href={release?.installerLinks[key] ?? PUBLIC_SITE_ORIGIN + LATEST_INSTALLERS[key]}
                download
              >
                <Icon />
                <span>
                  <strong>{title}</strong>{' '}
                  <small>
                    {t(detail)}
                    {release && ` · v${release.version}`}
                  </small>
                </span>
                <Download />
              </a>
            ))}
          </div>
          <p className="qv-lux-download-footnote">
            <RefreshCw />
            {t('앱 실행 시 새 버전을 확인하고 자동으로 업데이트합니다.')}
          </p>
          <details className="qv-lux-download-help">
            <summary>
              {t('설치와 업데이트 안내')}
              <ChevronDown />
            </summary>
            <p>
              {t(
                'Mac에서는 설치 파일을 열어 앱을 응용 프로그램 폴더로 옮긴 뒤 실행하고, Windows에서는 설치 프로그램의 안내를 따르세요. 업데이트해도 서버에 저장된 문서는 그대로 유지됩니다. 0.0.120 버전은 새 설치 파일로 한 번 업데이트해야 자동 업데이트가 동작합니다.',
              )}
            </p>
          </details>
        </div>
      </div>
    </section>
  )
}

/**
 * Reads the manifest once after mounting, and returns null until that has succeeded.
 */
function useRelease(): Release | null {
  const [release, setRelease] = useState<Release | null>(null)
  useEffect(() => {
    // Unmounting aborts the request, which then rejects into the empty catch below instead of
    // setting state. In React's strict mode during development the effect runs twice, and the
    // first request ends the same way.
    const reading = new AbortController()
    // With no-store the browser skips its cache, so a new release shows up on the next load. An
    // error status passes null to readRelease, so an error page is not parsed as JSON.
    fetch(PUBLIC_SITE_ORIGIN + VERSION_MANIFEST_PATH, { cache: 'no-store', signal: reading.signal })
      .then((answer) => (answer.ok ? answer.json() : null))
      .then((manifest) => setRelease(readRelease(manifest, PUBLIC_SITE_ORIGIN)))
      // The "latest" addresses work without it.
      .catch(() => {})
    return () => reading.abort()
  }, [])
  return release
}
