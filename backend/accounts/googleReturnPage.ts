/** Where a Google sign-in ends that did not start in the desktop application: nothing reads its tokens. */
export const GOOGLE_RETURN_PAGE = `<!doctype html>
<html lang="ko">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>Quorvane</title>
  <script>history.replaceState(null, '', location.pathname)</script>
  <style>
    body { font: 16px/1.6 system-ui, sans-serif; display: grid; place-content: center; min-height: 90vh; text-align: center }
  </style>
  <h1>Quorvane</h1>
  <p>Quorvane 데스크톱 앱에서 로그인해 주세요.</p>
  <p lang="en">Sign in from the Quorvane desktop application.</p>
</html>
`
