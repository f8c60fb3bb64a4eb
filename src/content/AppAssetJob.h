#pragma once
#include "content/ContentRequest.h"

namespace engine {
class AssetRequest;
}

// The jobs with which AppAssetBundleManager loads objects in later frames. Each job ends once: when its object is
// loaded, or when it is aborted.
struct AppAssetJob {
    class Job : public Object {
    public:
        // Actions for the end of the job: `finish` is called unless the job was aborted, and then `dispose` in any
        // case.
        using Action = std::function<void()>;
        Job(std::string_view tagName, Action finish, Action dispose = nullptr);

        const Ref<ContentRequest>& Request() const { return m_request; }
        bool IsDone() const { return m_request->IsDone(); }
        float Progress() const { return m_request->progress; }

        void Update();  // ends the job if its object is loaded; called in every frame
        void Abort();
        void Abort(std::string_view tag);  // aborts the job if it belongs to this tag

    protected:
        virtual bool IsReady() { return true; }

    private:
        std::string m_tagName;
        Ref<ContentRequest> m_request = MakeRef<ContentRequest>();
        Action m_finishDel, m_disposeDel;
    };

    // Loads the object from its open bundle over several frames.
    class Async : public Job {
    public:
        Async(std::string_view tagName, Ref<AssetRequest> loading, Action finish, Action dispose);

    private:
        bool IsReady() override;
        Ref<AssetRequest> m_bundleRequest;  // the load of the object; nothing if the bundle couldn't be opened
    };

    // Loads the whole object in the next frame.
    class Queue : public Job {
        using Job::Job;
    };
};
